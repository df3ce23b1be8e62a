#pragma once
// Where a place lies while a lens takes its picture; the screen's camera sees it there, too, but for what is
// finished for the lens alone.

namespace areas {

inline constexpr int kLayerBehindBoard = 21;  // for a level
inline constexpr int kLayerOfPhoto = 22;      // for its card
inline constexpr int kLayerOfLensAlone = 23;

}  // namespace areas
