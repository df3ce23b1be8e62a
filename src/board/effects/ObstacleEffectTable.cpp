/*
 * Puts a renaming rule on AssetManager while a switch is on and takes it away when it is off, so a
 * changed switch acts only after another refresh.
 */
#include "board/effects/ObstacleEffectTable.h"

#include <algorithm>

#include "assets/AssetManager.h"
#include "config/posters/PosterBase.h"

namespace board {
namespace {

class Poster_ElementEffectAbTest : public config::PosterOf<Poster_ElementEffectAbTest> {
 public:
  Poster_ElementEffectAbTest() : PosterOf("mjbxcd-u-r5575pjq2", "mistrel_element_effect_ab_test") {}
  bool IsOn() const { return Switch(false); }
};

// Gives the row's first alternative, or the name itself if there is no row or no such entry. The
// view points into the table's string, so it holds only while that row does.
std::string_view GetAbTestResName(std::string_view name) {
  const auto& rows = config::GameTable::ObstacleEffectTableAsset.Rows();
  const auto row = std::ranges::find(rows, name, &ObstacleEffectTableData::EffectName);
  const bool hasOther = row != rows.end() && !row->EffectNameList.empty() && !row->EffectNameList[0].empty();
  return hasOther ? std::string_view(row->EffectNameList[0]) : name;
}

}  // namespace

void RefreshEffectAbTestType() {
  const bool isOn = Poster_ElementEffectAbTest::Instance().IsOn();
  assets::AssetManager::VariantRule = isOn ? &GetAbTestResName : nullptr;
}

}  // namespace board
