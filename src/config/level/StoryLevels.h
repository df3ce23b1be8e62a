#pragma once
// Levels of a story have numbers of their own. They are won or lost and no more: no bonus, nothing is paid, offered or
// counted.
namespace config {

constexpr bool IsStoryLevelNumber(int level) { return level >= 700000 && level < 800000; }

}  // namespace config
