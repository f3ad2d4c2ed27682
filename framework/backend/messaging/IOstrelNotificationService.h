#pragma once

// Notifications that the backend pushes on named topics. The player's own topic is followed while the game is loaded.
//
//     _notifications->RegisterToNotification(*Gift::descriptor(), this);

#include "framework/backend/messages/Forward.h"

#include <string>
#include <vector>

namespace br::rpc::ostrel {
class Notification;
}

namespace Brindle::Ostrel {

using br::rpc::ostrel::Notification;

class IOstrelNotificationListener {
public:
    virtual ~IOstrelNotificationListener() = default;
    virtual void OnOstrelNotification(const Notification& notification) = 0;
};

/// Whatever is bound as one hears all that the service does.
class IOstrelServiceListener {
public:
    virtual ~IOstrelServiceListener() = default;

    virtual void OnSubscribe(const std::string& topic) = 0;
    virtual void OnUnSubscribe(const std::string& topic) = 0;
    /// An item without a payload, which only keeps the stream alive.
    virtual void OnStreamPingReceived(const std::string& topic) = 0;
    virtual void OnNotificationReceived(const Notification& notification, const std::string& topic) = 0;
};

class IOstrelNotificationService {
public:
    virtual ~IOstrelNotificationService() = default;

    virtual std::vector<std::string> SubscribedTopics() const = 0;
    /// A topic is never followed twice. A stream that fails is opened again.
    virtual void Subscribe(const std::string& topic) = 0;
    /// False when it was not followed.
    virtual bool UnSubscribe(const std::string& topic) = 0;

    /// For the notifications whose payload is of that type.
    virtual void RegisterToNotification(const google::protobuf::Descriptor& messageDescriptor,
                                        IOstrelNotificationListener* listener) = 0;
    virtual void UnregisterFromNotification(const google::protobuf::Descriptor& messageDescriptor,
                                            IOstrelNotificationListener* listener) = 0;
};

} // namespace Brindle::Ostrel
