#pragma once

// How play-throughs name objects. "offer/buy" is a `buy` at any depth below an `offer`; a number that is no object's
// name counts the active children from 1: "list/2/buy". What the engine appends to a name, "(Clone)" or " (3)", is left
// out.

#include "engine/scene/SceneObject.h"

#include <string>
#include <string_view>
#include <vector>

namespace Engine {

/// All that the path leads to, in the order of the hierarchy.
std::vector<SceneObject*> FindByPath(std::string_view path, Search search = Search::Active);

/// Why a path leads to no active object, with the nearest name.
std::string WhyNotFound(std::string_view path);

/// The object's centre in pixels.
Vector2 CentreOf(const SceneObject& object);

/// What keeps a tap on the object's centre from reaching it; empty when nothing does. The press that begins a swipe may
/// also be taken by what the object lies on.
enum class Gesture { Tap, Swipe };
std::string ObstacleTo(const SceneObject& object, Gesture gesture = Gesture::Tap);

} // namespace Engine
