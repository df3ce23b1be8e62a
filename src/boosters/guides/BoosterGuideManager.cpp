/*
 * Leads the player through the first use of a booster, with s_step as the one state that the steps
 * share. OnLevelShown clears it and names the booster that is free. Unlock then books the booster
 * and, once the board is ready, shows the first step at its button; PointAt follows with the aim.
 * OnUsed or the skip button sets the step back to 0.
 */
#include "boosters/guides/BoosterGuideManager.h"

#include <limits>

#include "board/map/TiledMap.h"
#include "boosters/BoostUseManager.h"
#include "boosters/use/UICtrlBoostItem.h"
#include "config/GameTable.h"
#include "core/names/CommonSourceAlias.h"
#include "level/LevelManager.h"
#include "level/windows/LevelReport.h"
#include "level/windows/LevelWindowEvents.h"
#include "level/windows/screen/UICtrlGame.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/guides/UICtrlCommonGuide.h"
#include "ui/popups/PlaceIn.h"

namespace boosters {

using level::LevelManager;
using rewards::BackpackManager;
using ui::CommonGuideHelper;

constexpr int kTapHereText = 911115;

void BoosterGuideManager::OnLevelShown() {
  // The step is static and outlives a level. If a guide was broken off at 1, the next would begin
  // at 2.
  s_step = 0;
  BackpackManager& backpack = BackpackManager::Instance();
  const auto* product =
      backpack.GetBoostProductByUnlockLevel(LevelManager::Instance().OpenLevel, ActionSpace::enGameIn);
  // A level that introduces nothing writes none here, which also ends what was free on the level
  // before.
  backpack.FreeItemType = product ? product->ItemType : ItemType::none;
}

const BoostProductTableData* BoosterGuideManager::Introduced() {
  return BackpackManager::Instance().CheckUnlockBoost(LevelManager::Instance().OpenLevel,
                                                      ActionSpace::enGameIn);
}

// The player has it from now on, whether or not the guide is followed.
void BoosterGuideManager::Unlock(UICtrlBoostItem* button, const std::function<void()>& done) {
  // Asked for before the unlocking, since Introduced only finds one that is still locked.
  const BoostProductTableData* product = Introduced();
  if (!product || !button) return done();
  // The amount is 0: this opens the booster without adding any, as its use is free on this level.
  BackpackManager::Instance().UnlockAndAddItem(product->ID, 0, core::CommonSourceAlias::UnlockBoost);
  core::EventDispatcher::Notify(level::event::OnUnlockAniDone);
  button->PlayUnlockAni();
  // Called before the guide is begun, so the caller goes on without waiting for it. The early
  // return above calls it too, so it comes once on either path.
  done();
  ShowOnceFree(&engine::RectTransform::Ensure(button->View()->GetNode()), product->DescriptionId).Start();
}

// Not while a box still opens over the board.
engine::Task<> BoosterGuideManager::ShowOnceFree(engine::Ref<engine::RectTransform> target, int text) {
  // Asked once a frame, and not waited for at all if the board is ready. The target is tested in
  // each round as well, so the wait ends without a guide when the button is gone.
  const auto isFree = [] { return LevelManager::Instance().IsReady(); };
  while (target && !isFree()) co_await engine::NextFrame();
  if (target) Show(*target, text);
}

// Both are needed: the step alone may be left from a guide that was closed elsewhere, and
// IsGuiding alone is also true for guides of other things.
bool BoosterGuideManager::IfIntheGuideMode() { return s_step > 0 && CommonGuideHelper::IsGuiding(); }

// True for a press that the UI has caught or that lies on the guide's text. Without this guide it
// is false, and the press is left to the board.
bool BoosterGuideManager::Takes(const engine::PointerFrame& press) {
  const auto* page = ui::UICtrlCommonGuide::UICtrl();
  return IfIntheGuideMode() && (press.PressCapturedByUI || (page && page->IsOnText(press.Position)));
}

// As its row says, or else in the middle of the board.
board::Tiled* BoosterGuideManager::GuidedCell(const BoostProductTableData& product) {
  const board::TiledMap& map = LevelManager::Instance().Map();
  // The first listed cell that exists and can take a booster wins, so the order in the table
  // matters.
  for (const BoostGuideData& cell : product.BoostGuideDatas) {
    board::Tiled* tiled = map.GetTiled(cell.Row, cell.Col);
    if (tiled && tiled->CheckCanUseBoost()) return tiled;
  }
  board::Tiled* middle = nullptr;
  int least = std::numeric_limits<int>::max();
  for (const auto& tiled : map.TiledArray()) {
    // Distances are doubled to stay whole numbers when the middle falls between two cells. With
    // rows 0 to 7 the sum is 7, and rows 3 and 4 both give 1, from 6 - 7 and 8 - 7.
    const int away = std::abs(2 * tiled->Row() - map.BoardTopRow() - map.BoardBottomRow()) +
                     std::abs(2 * tiled->Col() - map.BoardLeftCol() - map.BoardRightCol());
    // Of cells equally far away the first in the array stays. If none can take a booster, the
    // result is null.
    if (away >= least || !tiled->CheckCanUseBoost()) continue;
    least = away;
    middle = tiled.get();
  }
  return middle;
}

void BoosterGuideManager::PointAt(engine::RectTransform& aim, engine::RectTransform& card) {
  // Closes the first step before the second starts. It leaves s_step alone, so Show counts on from
  // 1 to 2.
  CommonGuideHelper::TryCloseGuideAndGroupNext();
  Show(aim, kTapHereText, &card);
}

// The board stays in sight: the text stands over moves and targets, and below the board while the card stands there.
void BoosterGuideManager::Show(engine::RectTransform& target, int text, engine::RectTransform* card) {
  constexpr float kBelowBoard = std::numeric_limits<float>::lowest();  // the page's edge stops it
  // Counted before the report, which sends the step along: 1 at the button, 2 at the aim.
  ++s_step;
  Report("game_guide_show");
  level::ReportLevel("Booster_Guide_Show", {"game_current_level", "level_difficulty"});
  const level::UICtrlGame* screen = level::UICtrlGame::UICtrl();
  // Stays empty when there is neither a card nor a game screen, and then no height is asked for.
  std::optional<float> textAt;
  if (card) {
    textAt = kBelowBoard;
  } else if (screen) {
    textAt = ui::PlaceIn(*screen->View(), *screen->View()->TopFather_obj).Center().y;
  }
  CommonGuideHelper::StartGuide({.ResponseArea = &target,
                                 .ContentTxt = config::GameTable::GetStr(text),
                                 .DialogYPos = textAt,
                                 .AppendStencilArea = {card},
                                 .ComesAtOnce = true,
                                 .IsShowSkip = true,
                                 .SkipBtnClickAct =
                                     [] {
                                       // Reported before the step is cleared, or it would go out
                                       // as step 0. The booster is put away last, when
                                       // IfIntheGuideMode is already false.
                                       Report("game_guide_skip");
                                       s_step = 0;
                                       BoostUseManager::Instance().PutAway();
                                     },
                                 .KeepFree = screen ? screen->View()->TopFather_obj.Get() : nullptr});
}

void BoosterGuideManager::OnUsed() {
  // A use outside the guide ends here, so it neither reports a finish nor closes a guide of
  // something else.
  if (!IfIntheGuideMode()) return;
  Report("game_guide_finish");
  s_step = 0;
  CommonGuideHelper::TryCloseGuideAndGroupNext();
}

void BoosterGuideManager::Report(const char* event) {
  level::ReportLevel(event, {"game_current_level", "level_difficulty", "game_guide_step"},
                     {{"game_guide_step", std::to_string(s_step)}});
}

}  // namespace boosters
