#pragma once

#include "framework/startup/steps/IGameLoadingService.h"

#include "engine/base/Object.h"

#include <memory>
#include <vector>

namespace Engine {
class Sprite;
}

namespace Pairs {

using namespace Brindle;

/// The cards' pictures. A step of the start loads them, so that no board waits for one.
class Deck : public Engine::Object, public GameLoading::IGameLoadingService {
public:
    int Size() const { return static_cast<int>(_pictures.size()); }
    const std::shared_ptr<Engine::Sprite>& Picture(int pair) const { return _pictures.at(pair); }

    std::string OperationName() const override { return "the deck of cards"; }
    Engine::Task<> Load() override;

private:
    std::vector<std::shared_ptr<Engine::Sprite>> _pictures;
};

} // namespace Pairs
