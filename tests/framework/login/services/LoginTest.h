/*
 * Sets up the login services for a test and takes the place of everything around them. Start
 * builds a container whose interfaces point at members of the fixture, so stored data, waiting
 * calls and logged lines outlast the services and are there after another Start. A call made by a
 * service waits in a queue until the test answers or fails it, oldest first, which lets a test
 * look at the request in between. Settings and extra bindings have to be in place before Start,
 * since they are read there.
 */
#pragma once

// The login's services as their installers bind them, with a backend whose answers the test gives one by one.

#include "tests/framework/core/storage/MemoryStorage.h"
#include "tests/framework/dependency/TestServices.h"
#include "tests/framework/runtime/platform/FakeAppEvents.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/support/Warnings.h"

#include "framework/backend/connectivity/ISessionWatcher.h"
#include "framework/backend/grpc/ServiceClient.h"
#include "framework/core/io/PathsManager.h"
#include "framework/core/reporting/IEventTracker.h"
#include "framework/core/storage/StorageTags.h"
#include "framework/core/time/SharedTimeUtils.h"
#include "framework/dependency/Service.h"
#include "framework/login/services/LoginInstaller.h"
#include "framework/login/services/account/UserService.h"
#include "framework/login/services/legal/ConsentSources.h"
#include "framework/runtime/lifecycle/IRestarter.h"

#include "engine/base/Application.h"

#include "BR/Rpc/Cindral/errors.pb.h"
#include "BR/Rpc/Cindral/user_service.pb.h"

#include <gmock/gmock.h>
#include <google/protobuf/text_format.h>
#include <nlohmann/json.hpp>

namespace Brindle::Login {

namespace cindral = br::rpc::cindral;
using Failures = GRPC::RpcExceptionExtensions;
using Lines = std::vector<std::string>;

class FakeBackend : public Object,
                    public GRPC::CallInvoker,
                    public GRPC::IGRPCRequestContext,
                    public GRPC::IGRPCBasicRequestContext {
public:
    /// The method of the oldest call that waits; empty when none does.
    std::string Waiting() const { return _calls.empty() ? "" : _calls.front().Call.Method; }
    // Throws std::out_of_range when no call waits. The reference points into the queue: later
    // calls leave it valid, but Answer or Fail ends its life.
    const GRPC::CallOptions& Options() const { return _calls.at(0).Call.Options; }
    template <class T>
    T Request() const {
        // T has to be the message type that was sent, as only the serialized bytes are kept.
        T request;
        EXPECT_TRUE(request.ParseFromString(_calls.at(0).Request));
        return request;
    }

    /// In protobuf's text form.
    void Answer(const std::string& text = {}) {
        // The call leaves the queue before it is completed, so whatever its caller starts next
        // cannot be mistaken for it. The response is handed over before the task ends, because the
        // caller may read it as soon as it continues. Without text the response has its default
        // values.
        const Pending pending = Take();
        const std::unique_ptr<GRPC::Message> response(pending.Call.ResponseType->New());
        EXPECT_TRUE(google::protobuf::TextFormat::ParseFromString(text, response.get()));
        pending.Call.OnResponse(*response);
        pending.End.TrySetResult();
    }
    void Fail(const GRPC::RpcException& failure) { Take().End.TrySetException(std::make_exception_ptr(failure)); }

    Task<> Start(GRPC::Call call) override {
        // The request is serialized at once, so the test sees it as it was at the time of the
        // call, whatever becomes of the message afterwards.
        return _calls.emplace_back(call, call.Request->SerializeAsString(), TaskCompletion<>()).End.GetTask();
    }
    cindral::RequestContext Create() const override { return {}; }
    cindral::BasicRequestContext CreateContext() const override { return {}; }

private:
    // Built by emplace_back from its members in this order, so reordering them breaks Start.
    struct Pending {
        GRPC::Call Call;
        std::string Request;
        TaskCompletion<> End;
    };

    Pending Take() {
        Pending pending = _calls.at(0);
        _calls.pop_front();
        return pending;
    }

    std::deque<Pending> _calls;
};

/// Writes down what is tracked, and restarts.
struct Neighbours : Object, ServerEvents::IEventTracker, Connectivity::ISessionWatcher, AppEvents::IRestarter {
    Lines log;
    Connectivity::SessionMode session = Connectivity::SessionMode::Online;
    Event<Connectivity::SessionMode> sessionChange;

    Task<ErrorPtr> Track(const std::string& name, const nlohmann::ordered_json& data, ServerEvents::TrackOptions,
                         CancellationToken) override {
        // Gives "name" alone, or "name {"step":1}" when there is data; the keys stay in the order
        // in which they were added.
        log.push_back(data.empty() ? name : name + " " + data.dump());
        co_return nullptr;
    }
    Event<Connectivity::SessionMode>& SessionChange() override { return sessionChange; }
    Connectivity::SessionMode Session() const override { return session; }
    void RestartIfNeeded() override {}
    void RestartGame() override { log.push_back("restart"); }
};

class LoginTest : public testing::Test {
protected:
    using Container = Tests::TestServices::Container;

    LoginTest() {
        // Set ahead of Init, so that paths worked out there can lie in the temporary folder.
        Application::Current().persistentFolder = folder.Path();
        PathsManager::Init();
    }
    void TearDown() override {
        // The offset is shared by the whole process and would otherwise shift the time of the next
        // test.
        _services.reset();
        Time::SharedTimeUtils::SetOffset({});
    }

    // Runs after the fakes are bound and before the installers, for fixtures that need further
    // bindings.
    virtual void BindMore(Container&) {}

    /// As a new run of the game does.
    void Start() {
        _services.reset();
        _services.emplace([this](Container& container) {
            container.Bind<GRPC::CallInvoker>().ToInstance(&backend);
            container.Bind<GRPC::IGRPCRequestContext>().ToInstance(&backend);
            container.Bind<GRPC::IGRPCBasicRequestContext>().ToInstance(&backend);
            // One storage serves both tags, so a value written through either can be read through
            // the other.
            container.Bind<IJsonStorage>(Storage::PersistentTag).ToInstance(&storage);
            container.Bind<IJsonStorage>(Storage::VolatileTag).ToInstance(&storage);
            container.Bind<AppEvents::IAppEvents>().ToInstance(&appEvents);
            container.Bind<AppEvents::IRestarter>().ToInstance(&neighbours);
            container.Bind<ServerEvents::IEventTracker>().ToInstance(&neighbours);
            container.Bind<Connectivity::ISessionWatcher>().ToInstance(&neighbours);
            BindMore(container);
            container.Install<Brindle::AdTracking::AdTrackingInstaller>();
            const auto installer = std::make_shared<LoginInstaller>();
            // Copied here: a later change to the settings counts only from the next Start.
            installer->Settings = settings;
            container.Install(installer);
        });
    }
    static UserService& Users() { return Service<UserService>(); }
    /// What has happened since the last time.
    Lines Log() { return std::exchange(neighbours.log, {}); }

    const Tests::TemporaryFolder folder;
    LoginInstaller::SettingsData settings;
    Tests::MemoryStorage storage;
    Tests::FakeAppEvents appEvents;
    Neighbours neighbours;
    FakeBackend backend;

private:
    // Comes after the fakes, so it is destroyed before the objects its bindings point to.
    std::optional<Tests::TestServices> _services;
};

} // namespace Brindle::Login
