#pragma once

#include "game/Forward.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/dependency/IInjectable.h"

#include "engine/base/Object.h"

namespace Brindle::Locale {
class ILocalizationManager;
}

namespace Lexmoor {

class PlayerModel;

/// What questions and answers say. That is in the puzzle language, whatever the game speaks. A language's texts are
/// read when the first one is asked for.
class QuestionTexts : public Object, public Dependency::IInjectable {
public:
    /// A key that the questions' texts lack is looked up in the game's own.
    std::string Get(const std::string& key);

    void InjectMembers(Dependency::Injector& injector) override;

private:
    PlayerModel* _player = nullptr;
    Locale::ILocalizationManager* _localization = nullptr;
    std::string _language;
    AttrDic _texts;
};

} // namespace Lexmoor
