#pragma once

#include "framework/core/storage/IJsonStorage.h"

namespace Brindle::Storage {

/// Keeps values as JSON texts in any store of texts.
class BaseStringJsonStorage : public IJsonStorage {
public:
    std::optional<JsonToken> Load(const std::string& key) override;
    void Save(const std::string& key, const JsonToken& value) override;

protected:
    /// None or an empty text when nothing is stored.
    virtual std::optional<std::string> LoadString(const std::string& key) = 0;
    virtual void SaveString(const std::string& key, const std::string& text) = 0;
};

} // namespace Brindle::Storage
