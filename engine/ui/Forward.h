/*
 * Declares the interface's types for headers that need only pointers or references.
 */
#pragma once

namespace Engine {

class Canvas;
class CanvasGroup;
class EventData;
class EventKind;
class EventSystem;
class Graphic;
class Mask;
class Mesh;
class PointerData;
class Stage;
struct InputFrame;

} // namespace Engine
