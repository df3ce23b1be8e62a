#pragma once
// A run of the Castle Builders on its first day, with a pass, bubbles and boosts beside it.
#include "activities/merge/bubbles/MergeBubbles.h"
#include "activities/merge/castle/Merge5ActivityManager.h"
#include "activities/merge/pass/MergePassManager.h"
#include "support/MergePlayer.h"
#include "support/TimedEvents.h"
#include "support/Topics.h"
#include "ui/core/GUIManager.h"
#include "ui/popups/AutoPopTable.h"
#include "ui/popups/AutoPopUIManager.h"

namespace tests {

struct CastleRun : TimedEvents {
  activities::Merge5ActivityManager& castle = activities::Merge5ActivityManager::Instance();
  activities::Merge5ActivityData& data = activities::Merge5ActivityData::Instance();
  Topics topics;

  explicit CastleRun(const std::string& settings = R"({"poster-9tqs70ben": {"switch": true}})")
      : TimedEvents({"Merge5ActivityItemTable", "Merge5ActivityMapTable", "TimeActivityExtendTable",
                     "MergePassTable", "GlobalConfigTable"}),
        topics(settings) {
    user().MaxLevel = 90;
    user().FixAppTime(core::DateTime(2026, 4, 15, 12));  // a Wednesday
    Begin();
  }
  // Nothing but these on the board; by cell.
  void Set(const std::vector<std::pair<int, int>>& items) {
    for (auto& cell : data.boardData->items.List())
      cell->itemId = cell->blockItemId = cell->cloudRegionId = 0;
    for (const auto& [index, item] : items) data.boardData->items[index].itemId = item;
  }
  void OpenPage() {  // of who knows all about it; nothing else comes
    for (const auto& pop : config::GameTable::AutoPopTableAsset.Rows())
      ui::AutoPopUIManager::Instance().CancelUI(pop.id);
    ui::GUIManager::Instance().CloseAllUI();
    data.curGuideStep = 9;
    data.popRewardFlag = true;
    castle.OpenPageOnTap();
    Wait(1.2f);
  }
  int At(int index) const { return castle.CellAt(index)->item; }
  // What won levels bring, spent and merged as far as it goes.
  void Play(int hammers) {
    castle.AddResourceItemNum(hammers);
    MergePlayer machine{castle};
    while (machine.Act() || !castle.TapAnimal().empty()) {}
  }
  void EndRun() {
    data.isClickedIcon = true;
    user().FixAppTime(core::DateTime(2026, 4, 21, 12));
    Check();
    castle.GiveUpTokens();  // the last page was closed
    Check();
  }
};

}  // namespace tests
