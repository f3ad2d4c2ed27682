/*
 * Reads, writes and deletes files that each hold one message in binary form. File errors become a
 * false result, so callers need no exception handling.
 */
#include "framework/backend/messages/SerializedStoredMessage.h"

#include "framework/core/io/FileUtils.h"

#include <google/protobuf/message.h>

namespace Brindle::GRPC {

bool StoredMessageFile::TryRead(const std::string& filePath, Message& message) {
    try {
        if (!FileUtils::ExistsFile(filePath))
            return false;
        if (message.ParseFromString(FileUtils::ReadAllBytes(filePath)))
            return true;
    } catch (const IoException&) {
    }
    // Reached after a failed parse and after a read error alike, so that the next run doesn't
    // stumble over the same file.
    TryRemove(filePath);
    return false;
}

bool StoredMessageFile::TryWrite(const Message& message, const std::string& filePath) {
    try {
        FileUtils::WriteAllBytes(filePath, message.SerializeAsString());
        return true;
    } catch (const IoException&) {
        return false;
    }
}

bool StoredMessageFile::TryRemove(const std::string& filePath) {
    try {
        // A URL is never deleted, even when TryRead found its content damaged.
        return !FileUtils::IsUrl(filePath) && FileUtils::DeleteFile(filePath);
    } catch (const IoException&) {
        return false;
    }
}

} // namespace Brindle::GRPC
