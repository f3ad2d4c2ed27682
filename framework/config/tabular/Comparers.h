#pragma once

// When two cells of a column, or two ids of a table, say the same. A game that sees it in its own way binds a comparer:
//
//     container.Bind<IRowIdComparer>().ToSingle<IgnoreCase>();

#include "framework/config/tabular/Descriptors.h"
#include "framework/core/json/JsonToken.h"

namespace Brindle::TabularData {

using Json::JsonToken;

class IColumnJsonComparer {
public:
    virtual ~IColumnJsonComparer() = default;
    virtual bool CanCompare(const ColumnDescriptor& column) const = 0;
    virtual bool Equals(const JsonToken& a, const JsonToken& b) const = 0;
};

/// Ids are given as people write them.
class IRowIdComparer {
public:
    virtual ~IRowIdComparer() = default;
    virtual bool CanCompare(const RowDescriptor& row) const = 0;
    virtual bool Equals(const std::string& a, const std::string& b) const = 0;
    /// The same for equal ids.
    virtual size_t GetHashCode(const std::string& id) const = 0;
};

class IComparerProvider {
public:
    virtual ~IComparerProvider() = default;
    // None where the usual comparison holds.
    virtual const IColumnJsonComparer* GetColumnJsonComparer(const ColumnDescriptor& column) const = 0;
    virtual const IRowIdComparer* GetRowIdComparer(const RowDescriptor& row) const = 0;
};

/// Gives the first comparer that can.
class ComparerProvider : public Object, public IComparerProvider, public Dependency::IInjectable {
public:
    ComparerProvider() = default;
    ComparerProvider(std::vector<IColumnJsonComparer*> columnComparers, std::vector<IRowIdComparer*> rowIdComparers)
        : _colJsonComparers(std::move(columnComparers)), _rowIdComparers(std::move(rowIdComparers)) {}

    const IColumnJsonComparer* GetColumnJsonComparer(const ColumnDescriptor& column) const override;
    const IRowIdComparer* GetRowIdComparer(const RowDescriptor& row) const override;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    std::vector<IColumnJsonComparer*> _colJsonComparers;
    std::vector<IRowIdComparer*> _rowIdComparers;
};

} // namespace Brindle::TabularData
