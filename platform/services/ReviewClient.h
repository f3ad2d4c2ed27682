#pragma once

#include "engine/base/Object.h"
#include "engine/base/Task.h"

#include <string>

namespace Engine {

/// The store's own dialog for ratings. Both steps give the name of what went wrong; empty on success.
class IReviewClient {
public:
    virtual ~IReviewClient() = default;
    virtual Task<std::string> RequestReviewFlow() = 0;
    /// Nobody learns whether the player rated, or saw anything at all.
    virtual Task<std::string> LaunchReviewFlow() = 0;
};

/// Shows nothing, which the store may do, too.
class LocalReview : public Object, public IReviewClient {
public:
    Task<std::string> RequestReviewFlow() override;
    Task<std::string> LaunchReviewFlow() override;
};

} // namespace Engine
