/*
 * Lets headers point to these types without including their definitions.
 */
#pragma once

namespace Engine {

class DrawList;
class Renderer;
class Sprite;
class TextLayout;
class Texture;
struct TextStyle;

} // namespace Engine
