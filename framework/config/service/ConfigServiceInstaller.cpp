/*
 * Registers the not-found error of the config service with the JSON helper and binds the gRPC
 * client, the service and its cache.
 */
#include "framework/config/service/ConfigServiceInstaller.h"

#include "framework/backend/grpc/BindGrpcClient.h"
#include "framework/backend/messages/ProtobufJson.h"
#include "framework/config/service/ConfigCache.h"
#include "framework/config/service/ConfigService.h"

#include "BR/Rpc/Config/errors.pb.h"

namespace Brindle::Config {

void ConfigServiceInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    GRPC::ProtobufJson::Register(*rpc::NotFoundError::descriptor()); // errors travel as JSON
    GRPC::BindGrpcClient<ConfigServiceClient>(container);
    // The interface is bound as a lookup of the class, so both lead to the one single instance.
    container.Bind<ConfigService>().ToSingle();
    container.Bind<IConfigService>().ToLookup<ConfigService>();
    container.Bind<ConfigCache>().ToSingle();
    container.Bind<IConfigCache>().ToLookup<ConfigCache>();
}

} // namespace Brindle::Config
