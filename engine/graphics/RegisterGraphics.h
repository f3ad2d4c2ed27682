#pragma once

namespace Engine {

/// Makes pictures known to `Resources`: textures and sprites from .svg, .png and .jpg files, and sprite atlases.
///
/// A sprite's borders and pivot stand in the first tag of its drawing, in the drawing's own units from the lower left:
///
///     <svg width="96" height="96" data-borders="32" ...>                  all four alike
///     <svg width="96" height="96" data-borders="32 24 32 40" ...>         left, bottom, right, top
///     <svg width="64" height="80" data-pivot="0.5 0" ...>                 the middle of the lower edge
void RegisterGraphics();

} // namespace Engine
