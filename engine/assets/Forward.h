/*
 * Forward declarations, so headers can name these types without including their definitions.
 */
#pragma once

namespace Engine {

struct Export;
class ObjectFile;
class Registry;
class Resources;
class SceneTemplate;
class Template;
class TextAsset;

} // namespace Engine
