#pragma once

#include "game/Forward.h"

#include "engine/base/Exception.h"

#include <memory>
#include <string>

namespace Lexmoor {

/// Why an operation on the model was refused.
class ModelError {
public:
    virtual ~ModelError() = default;
    virtual std::string ToString() const = 0;
};
using ModelErrorPtr = std::shared_ptr<ModelError>;

class ModelException : public Exception {
public:
    explicit ModelException(ModelErrorPtr error) : Exception(error->ToString()), Error(std::move(error)) {}

    ModelErrorPtr Error;
};

} // namespace Lexmoor
