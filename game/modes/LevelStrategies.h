#pragma once

// What a level mode decides, and the answers that several modes share.

#include "game/model/Forward.h"

#include "engine/base/Event.h"
#include "engine/base/Math.h"

#include <memory>
#include <string>
#include <vector>

namespace Engine {
class Image;
}

namespace Lexmoor {

class BaseBoardController;
class BoardSceneController;
class GameModeManager;
class MapModel;
struct MapCellData;

class IEndLevelSaveHandler {
public:
    virtual ~IEndLevelSaveHandler() = default;
    /// Once for a won level, before its end popup shows the win.
    virtual void OnLevelCompleted(const LevelModel& levelModel) = 0;
    /// The win counts with the next save after the last word. False where the saved level is won again on entering.
    virtual bool CountsWithNextSave() const { return true; }
};

class DoNothingEndLevelSaveHandler : public IEndLevelSaveHandler {
public:
    void OnLevelCompleted(const LevelModel&) override {}
    bool CountsWithNextSave() const override { return false; }
};

class IStartLevelPopupHandler {
public:
    virtual ~IStartLevelPopupHandler() = default;
    /// After the level's intro. Popups come through `TryAddExternalPopup`.
    virtual void OnLevelStart(BoardSceneController& boardSceneController) = 0;
};

class EmptyStartLevelPopupHandler : public IStartLevelPopupHandler {
public:
    void OnLevelStart(BoardSceneController&) override {}
};

class LevelProvider {
public:
    virtual ~LevelProvider() = default;

    /// Levels below it are repeats.
    virtual int NextLevel() const = 0;
    /// None when there is no such level.
    virtual std::shared_ptr<LevelModel> GetLevel(int currentLevel, int currentLevelModelIndex) = 0;
    /// The variant for another try.
    virtual int GetNextModelIndexToPlay(int currentLevel, int currentLevelModelIndex) = 0;
    /// May rewrite `currentLevel` into the numbering of its chapters.
    virtual void GetFirstAndLastLevelInChapter(int& currentLevel, int& firstLevel, int& lastLevel) = 0;
    /// Tells levels of the same number apart, in one section of the player's document. The puzzle language unless said.
    virtual std::string Series() const;
};

/// Without variants and chapters.
class DefaultLevelProvider : public LevelProvider {
public:
    int GetNextModelIndexToPlay(int, int) override { return 0; }
    void GetFirstAndLastLevelInChapter(int&, int& firstLevel, int& lastLevel) override { firstLevel = lastLevel = 0; }
};

class ISaveLevelHander {
public:
    virtual ~ISaveLevelHander() = default;
    /// Whether a level in progress is kept and resumed.
    virtual bool CanSaveLoadLevel() const = 0;
};

class StandardSaveLevelHandler : public ISaveLevelHander {
public:
    explicit StandardSaveLevelHandler(bool canSaveLoadLevel) : _canSaveLoadLevel(canSaveLoadLevel) {}
    bool CanSaveLoadLevel() const override { return _canSaveLoadLevel; }

private:
    bool _canSaveLoadLevel;
};

enum class NodeState { Blocked, Playing, Completed };

/// The map's look. Where a `DoWith...` doesn't call back, the view keeps what its template shows.
class IMapModifier {
public:
    using WithImage = Callback<const std::string&>;

    virtual ~IMapModifier() = default;

    virtual void DoWithNodeLevelImage(NodeState state, const LevelModelShared* level, WithImage action) = 0;
    virtual void DoWithEndPathImage(WithImage action) = 0;
    virtual bool NeedToHideComingSoonText() = 0;
    virtual void DoWithButtomImagePressed(NodeState state, const LevelModelShared* level, WithImage action) = 0;
    virtual void DoWithPortraitContainerImage(WithImage action) = 0;
    virtual void DoWithTimerBackground(WithImage action) = 0;
    virtual void DoWithNodeColor(NodeState state, Callback<Color> action) = 0;
    virtual void DoWithNodeScale(const LevelModelShared* level, Callback<float> action) = 0;
    virtual void DoWithTimerColor(Callback<Color> action) = 0;
    virtual void DoIfPlayer(int level, const std::string& language, Callback<> ifPlayer, Callback<> ifNot) = 0;
    /// Whether friends stand on the mode's map, at their level of the campaign.
    virtual bool ShowsFriends() const { return true; }

    // Made-up players. Each puts an avatar into the image when it finds one.
    virtual bool TryDisplayFakeUser(int level, const std::string& language, Image& image) = 0;
    virtual std::string GetUserName(int level, const std::string& language, bool forceSocialName) = 0;
    virtual bool TryDisplayNextFakeUser(int level, Image& image, int& userLevel) = 0;
    virtual bool TryDisplayPreviousFakeUser(int level, Image& image, int& userLevel) = 0;
};

class IMusicHandler {
public:
    virtual ~IMusicHandler() = default;

    virtual void PlayMapMusic() = 0;
    virtual void PlayLevelMusic(const std::string& ambianceMusic) = 0;
    virtual void StopAmbianceMusic() = 0;
};

class IMapConfigProvider {
public:
    virtual ~IMapConfigProvider() = default;
    virtual Lexmoor::MapModel* MapModel() const = 0;
};

class StandardMapConfigProvider : public IMapConfigProvider {
public:
    explicit StandardMapConfigProvider(Lexmoor::MapModel* mapModel) : _mapModel(mapModel) {}
    Lexmoor::MapModel* MapModel() const override { return _mapModel; }

private:
    Lexmoor::MapModel* _mapModel;
};

class IGameModeFactory {
public:
    virtual ~IGameModeFactory() = default;
    virtual std::shared_ptr<GameModeManager> CreateGameModeManager(const LevelModel& levelModel,
                                                                   BaseBoardController& baseBoardController) = 0;
};

class IContentHandler {
public:
    virtual ~IContentHandler() = default;
    /// May append to the released cells before the map shows them.
    virtual void SetContentNode(std::vector<std::shared_ptr<MapCellData>>& mapCellList) = 0;
};

class EmptyContentHandler : public IContentHandler {
public:
    void SetContentNode(std::vector<std::shared_ptr<MapCellData>>&) override {}
};

} // namespace Lexmoor
