/*
 * Declares the scene classes so that headers can refer to them without including each other.
 */
#pragma once

namespace Engine {

class Component;
class ComponentType;
class Scene;
class SceneObject;
class Transform;
class World;

} // namespace Engine
