#pragma once

namespace Lexmoor {

/// Makes every component, data asset and kind of asset of the program known to the files in `assets`.
void RegisterGame();

} // namespace Lexmoor
