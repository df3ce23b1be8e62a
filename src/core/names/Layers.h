#pragma once
// Layers of drawing, from the back to the front, and layers of nodes.

namespace core {

namespace GCSortLayer {
inline constexpr char Default[] = "Default";
inline constexpr char Bottom[] = "Bottom";
inline constexpr char Tiled[] = "Tiled";
inline constexpr char BlockBottom[] = "BlockBottom";
inline constexpr char EntryMask[] = "EntryMask";
inline constexpr char Block[] = "Block";
inline constexpr char TeleportMask[] = "TeleportMask";
inline constexpr char Effect[] = "Effect";
inline constexpr char UI[] = "UI";
inline constexpr char UIMiddle[] = "UIMiddle";
inline constexpr char UITop[] = "UITop";
}  // namespace GCSortLayer

namespace GCLayer {
inline constexpr char Scene[] = "Scene";
inline constexpr char UI[] = "UI";
}  // namespace GCLayer

}  // namespace core
