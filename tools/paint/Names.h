#pragma once
// One line of content for a whole family of names:
//
//   "box_{gold,silver}"               box_gold, box_silver
//   "cup_{1..3}_{0..2}"               cup_1_0, cup_1_1, ... cup_3_2
//   "prize_{coin=🪙,gem=💎}": "{1}"     each name with a value of its own, which {1} stands for
//   "fish_{1..=🐟 🐠 🐡}": "{1}"         the same, counted: fish_1, fish_2, fish_3
//
// {1} is the value of the first braces, {2} that of the second; without a value of its own, the part of the
// name. A number that stands alone ("{1}") is taken as one.
#include <string>
#include <vector>

#include "engine/base/Json.h"

namespace pack {

struct ExpandedName {
  std::string name;
  std::vector<std::string> values;  // of each braces
};

// Throws std::runtime_error with what is wrong with the pattern.
std::vector<ExpandedName> ExpandNames(const std::string& pattern);

// The same JSON with each {1}, {2}, ... in its texts replaced. Lines stay.
engine::Json FillIn(const engine::Json& json, const std::vector<std::string>& values);

}  // namespace pack
