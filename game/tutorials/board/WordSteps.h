#pragma once

// The tutorials that lead the player to one word, and let the board take no other.

#include "game/model/utils/Tid.h"
#include "game/tutorials/board/TutorialStep.h"

#include <memory>
#include <vector>

namespace Lexmoor {

class WordGuide;

/// Draws the word on the wheel, and gets out of the way while the finger is on it.
class WordGuidingStep : public TutorialStep {
public:
    void VisitFields(FieldVisitor& fields) override;

protected:
    void BeginGuiding();
    /// Forces it, and lifts its tiles. Gives its letters' places in the guide.
    std::vector<Vector2> Guide(const std::string& word, const std::string& messageKey);
    void FadeGuide(float alpha);
    virtual void OnInputStart() { FadeGuide(0); }
    void CleanUp() override;

    Ref<WordGuide> _lines;

private:
    Ref<Locale::LocalizedTextBase> _message;
    Subscription _inputStart;
    Tween _linesFade;
};

/// A hand shows every word of the first level, which offers no way home afterwards either.
class FirstLevelTutorialStep : public WordGuidingStep {
public:
    void OnWordValidated(WordValidationResult result) override;

    void VisitFields(FieldVisitor& fields) override;

private:
    void CustomInit() override;
    void CleanUp() override;
    void OnInputStart() override;
    void Begin();
    void GuideNextWord(const std::string& messageKey);
    Routine GuideNextWordOnceLanded();
    const WordData& PickWord() const;
    void MoveHand(const std::vector<Vector2>& path);
    /// None brings all tiles back.
    void DimTilesBeside(const WordData* word);

    Ref<Image> _hand;
    Tween _handAnimation;
    Tween _dimming;
    RoutineHandle _nextWord;
    Subscription _lettersCreated;
};

/// After the first word that fails beside a bomb, shows one that defuses it.
class CollectibleTutorialOnFirstFail : public WordGuidingStep {
public:
    void OnWordValidated(WordValidationResult result) override;

    void VisitFields(FieldVisitor& fields) override;

private:
    void CustomInit() override;

    CollectibleType _collectibleType = CollectibleType::BOMB;
};

/// Explains a collectible, and may then ask for the word through it.
class SpecialTileTutorial : public TutorialStep {
public:
    /// Before it starts.
    void CustomInit(Tile& tile, const Tid& tid, bool secondStepForceWord);
    /// Does nothing while the tutorial fades.
    void Close();
    void OnWordValidated(WordValidationResult result) override;

    void VisitFields(FieldVisitor& fields) override;

private:
    enum class State { Fading, Explaining, ForcingWord };

    void CustomInit() override;
    void CleanUp() override;
    void Begin();
    void Explain();
    void SetState(State state);
    void PlaceText(const Tile& tile);
    void AddArrow(Tile& tile);
    void AskForWord();
    Routine Judge(WordValidationResult result);
    void Finish();

    std::shared_ptr<Template> _arrowTemplate;
    Ref<Locale::LocalizedTextBase> _explanation;
    Ref<SceneObject> _button;
    Ref<SceneObject> _textContainer;
    Ref<SceneObject> _topAnchor;
    Ref<SceneObject> _bottomAnchor;

    Ref<ICollectible> _collectible;
    bool _secondStepForceWord = false;
    State _state = State::Fading;
    Ref<SceneObject> _arrow;
    Subscription _tilesEntered;
    Subscription _inputStart;
    Tween _textFade;
};

} // namespace Lexmoor
