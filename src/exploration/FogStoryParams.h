#pragma once
// Named values of a step in a film, or of what happens once a thing is open. Each has all four kinds; who reads it knows
// which one is meant.
//
//   params.GetInt("ItemID");            // of the first one with this key; else the fallback
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

namespace exploration {

struct FogStoryMarkerParam {
  std::string Key, StringVal;
  int IntVal = 0;
  float FloatVal = 0;
  engine::Vec3 VecVal;
  bool operator==(const FogStoryMarkerParam&) const = default;

  template <class Self, class Visit>
  static void Tags(Self& self, Visit&& visit) {
    visit(1, self.Key), visit(2, self.StringVal), visit(3, self.IntVal), visit(4, self.FloatVal);
    visit(5, self.VecVal.x), visit(6, self.VecVal.y), visit(7, self.VecVal.z);
  }
};

struct FogStoryParams {
  std::vector<FogStoryMarkerParam> Params;
  bool operator==(const FogStoryParams&) const = default;

  std::string GetString(std::string_view key, std::string fallback = {}) const;
  int GetInt(std::string_view key, int fallback = 0) const;
  float GetFloat(std::string_view key, float fallback = 0) const;
  engine::Vec3 GetVector(std::string_view key, engine::Vec3 fallback = {}) const;

 private:
  const FogStoryMarkerParam* Find(std::string_view key) const;
};

}  // namespace exploration
