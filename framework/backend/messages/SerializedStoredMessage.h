#pragma once

// Messages that are kept between runs: each in a file that holds its binary form and nothing else.

#include "framework/backend/messages/Forward.h"
#include "framework/backend/messages/ProtobufJson.h"

#include "engine/base/Fields.h"

#include <memory>
#include <string>

namespace Brindle::GRPC {

class StoredMessageFile {
public:
    /// False when the file is missing, unreadable or damaged; it is gone afterwards.
    static bool TryRead(const std::string& filePath, Message& message);
    /// Makes the folder, too.
    static bool TryWrite(const Message& message, const std::string& filePath);
    /// False when there is none.
    static bool TryRemove(const std::string& filePath);
};

template <class T>
class SerializedStoredMessage {
public:
    /// Stores it at once.
    SerializedStoredMessage(std::shared_ptr<T> message, std::string filePath)
        : Message(std::move(message)), _filePath(std::move(filePath)) {
        Store();
    }
    /// Loads it at once.
    explicit SerializedStoredMessage(std::string filePath) : _filePath(std::move(filePath)) { Load(); }

    /// May be none.
    std::shared_ptr<T> Message;
    const std::string& FilePath() const { return _filePath; }

    void Store() const { TryStore(Message.get(), _filePath); }
    void Load() { Message = TryGet(_filePath); }
    void Remove() const { TryRemove(_filePath); }

    /// None when the file is missing, unreadable or damaged; it is gone afterwards.
    static std::shared_ptr<T> TryGet(const std::string& filePath) {
        auto message = std::make_shared<T>();
        return StoredMessageFile::TryRead(filePath, *message) ? message : nullptr;
    }
    static bool TryStore(const T* message, const std::string& filePath) {
        return message && StoredMessageFile::TryWrite(*message, filePath);
    }
    static bool TryRemove(const std::string& filePath) { return StoredMessageFile::TryRemove(filePath); }

private:
    std::string _filePath;
};

/// A message among an asset's saved fields, as bytes.
template <class T>
class ProtobufBinarySerializableMessage {
public:
    std::shared_ptr<T> Value = std::make_shared<T>();

    void VisitFields(FieldVisitor& fields) { fields.Field("data", _data); }
    void BeforeWrite() {
        const std::string bytes = Value ? Value->SerializeAsString() : "";
        _data.assign(bytes.begin(), bytes.end());
    }
    void AfterRead() {
        if (_data.empty())
            Value = nullptr;
        else if (Value && !Value->MergeFromString({_data.begin(), _data.end()}))
            throw InvalidDataException("Invalid " + Value->GetTypeName());
    }

private:
    std::vector<std::uint8_t> _data;
};

/// A message among an asset's saved fields, as JSON text.
template <class T>
class ProtobufJsonSerializableMessage {
public:
    std::shared_ptr<T> Value = std::make_shared<T>();

    void VisitFields(FieldVisitor& fields) { fields.Field("data", _data); }
    void BeforeWrite() { _data = Value ? ProtobufJson::Format(*Value) : ""; }
    void AfterRead() {
        Value = Value && !_data.empty() ? std::make_shared<T>() : nullptr;
        if (Value)
            ProtobufJson::Parse(_data, *Value);
    }

private:
    std::string _data;
};

} // namespace Brindle::GRPC
