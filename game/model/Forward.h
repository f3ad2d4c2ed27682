/*
 * Lets headers name the model's types without including their definitions, and brings three
 * attribute types into Lexmoor. The lookup of Attributes from inside Lexmoor relies on Brindle's
 * names being visible there.
 */
#pragma once

// The model's types by name, for headers that only point at them.

#include "game/Forward.h"

namespace Brindle::Attributes {
class Attr;
class AttrDic;
class AttrList;
} // namespace Brindle::Attributes

namespace Brindle::Dependency {
class Injector;
}

namespace Lexmoor {

using Attributes::Attr;
using Attributes::AttrDic;
using Attributes::AttrList;

// A scoped enum declared this way has int beneath it, so it can be passed by value before its
// values are known.
enum class CollectibleType;
enum class LevelDifficulty;
enum class LevelType;
enum class ResourceType;
enum class WordValidationResult;

class BaseCollectibleModel;
class ConfigModel;
class GameModel;
class GoalsModel;
class GoalsTypeModel;
class IBoardTrackingInfoHelper;
class IConfigSection;
class IGameSaver;
class IPlayerData;
class IPlayerResources;
class IPlayerSection;
class ISavedTile;
class LanguageModelCollection;
class LevelManager;
class LevelModel;
class PlayerModel;
class ResourcePool;
class ResourcesCost;
class SavedLevelModel;
struct LanguageModel;
struct LevelModelShared;
struct WordData;

} // namespace Lexmoor
