#pragma once

#include "framework/Forward.h"

#include "engine/base/Exception.h"

#include <algorithm>
#include <memory>
#include <vector>

namespace Brindle::Utils {

/// Makes what belongs to a model, if it knows that kind of model.
template <class M, class C>
class IGenericFactory {
public:
    virtual ~IGenericFactory() = default;

    virtual bool SupportsModel(const M& model) const = 0;
    virtual C Create(const M& model) = 0;

    std::vector<C> CreateMultiple(const std::vector<M>& models) {
        std::vector<C> results;
        for (const M& model : models)
            results.push_back(Create(model));
        return results;
    }
};

/// Leaves each model to the first of its factories that supports it.
template <class M, class C>
class FamilyGenericFactory : public IGenericFactory<M, C> {
public:
    using Factory = std::shared_ptr<IGenericFactory<M, C>>;

    /// One that is there already is not added again.
    void Add(Factory factory) {
        if (!factory)
            throw ArgumentNullException("factory");
        if (std::find(_factories.begin(), _factories.end(), factory) == _factories.end())
            _factories.push_back(std::move(factory));
    }

    bool SupportsModel(const M& model) const override { return Find(model) != nullptr; }

    C Create(const M& model) override {
        if (const auto factory = Find(model))
            return factory->Create(model);
        throw InvalidOperationException("Could not find any factory that supports this model");
    }

private:
    Factory Find(const M& model) const {
        for (const Factory& factory : _factories)
            if (factory->SupportsModel(model))
                return factory;
        return nullptr;
    }

    std::vector<Factory> _factories;
};

} // namespace Brindle::Utils
