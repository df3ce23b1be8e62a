/*
 * Decides near the end of a level whether to point at a booster, and puts the bubble and the
 * corners on the board. CheckUseBoostPassLv is the way in: it asks IsDue, then FindTip, then
 * whether the booster is unlocked, and ends in Show, which sets the flags and the step count that
 * the two reports read later. The report of the showing has to come before that of the click, as
 * it stores the way and the item that a click is compared with. HideBoostTips leaves m_hasTips
 * set, so one manager gives one tip.
 */
#include "boosters/hints/BoostTipsManager.h"

#include "board/moves/MatchTipsManager.h"
#include "board/view/TiledMapMono.h"
#include "boosters/hints/LastMove.h"
#include "config/level/LevelScriptableData.h"
#include "config/RemoteConfig.h"
#include "config/tables/GlobalConfigTable.h"
#include "engine/base/Guard.h"
#include "level/LevelManager.h"
#include "level/windows/LevelReport.h"
#include "player/User.h"
#include "records/RemoteConfig.pb.h"
#include "rewards/BackpackManager.h"

namespace boosters {

using board::TiledMap;
using config::GlobalTableID;
using level::LevelManager;
using player::User;

// An empty target list ends without a tip: either nothing is left to do or something can't be
// foreseen.
std::optional<BoosterTip> BoostTipsManager::FindTip(int moves) {
  TiledMap& map = LevelManager::Instance().Map();
  if (LevelManager::Instance().HasNextMap()) return {};  // the level has another board after this one
  const BoostTipTargets targets = CollectTargets(map);
  if (targets.empty()) return {};
  // Once a target is shut, && skips both searches and goes straight on to the booster. The number
  // of moves matters to CanSpecialsFinish alone, since FindLastMove looks for a single move.
  const bool canMovesFinish =
      !IsOnlyForBoosters(targets) && (FindLastMove(map, targets) || CanSpecialsFinish(map, targets, moves));
  if (canMovesFinish) return {};
  return FindBoosterFor(map, targets);
}

// Built on the same targets as FindTip, but here the finishing move itself is the answer. Specials
// that would need several moves don't count.
std::optional<board::MatchTipsData> BoostTipsManager::TryGetClearAllHint() {
  TiledMap& map = LevelManager::Instance().Map();
  const BoostTipTargets targets = CollectTargets(map);
  return targets.empty() || IsOnlyForBoosters(targets) ? std::nullopt : FindLastMove(map, targets);
}

// With limits of 20 and 3, level 20 is due with 3, 2 or 1 moves left, but not with 4 or 0.
bool BoostTipsManager::IsDue() {
  constexpr int m_OpenLevel = 20, m_BeginStep = 3;
  const auto& table = config::GameTable::GlobalConfigAsset;
  const auto* remote = config::RemoteConfig::Instance().Data();
  const LevelManager& level = LevelManager::Instance();
  const User& user = User::Instance();
  // On unless the remote data is there, has the field and says false.
  const bool isOn = !remote || !remote->has_boosterlevelpromptswitch() || remote->boosterlevelpromptswitch();
  const bool isOpen = level.OpenLevel >= table.Param(GlobalTableID::BoostTipsOpenLevel, m_OpenLevel) ||
                      user.CurPlayMode == player::PlayMode::Replay;
  const int moves = level.CurrentLevelLimit();
  return isOn && isOpen && level.LevelType() != config::MainLevelType::CoinLevel && moves > 0 &&
         moves <= table.Param(GlobalTableID::BoostTipsLastSteps, m_BeginStep);
}

static bool IsUnlocked(ItemType type) {
  const auto* item = rewards::BackpackManager::Instance().GetDisplayDBBackpackItem(type);
  return item && !item->isLocked;
}

// m_hasTips is set in Show alone, so a tip that fails because its booster is locked uses nothing
// up, and a later call searches again.
bool BoostTipsManager::CheckUseBoostPassLv() {
  if (m_hasTips || !IsDue()) return false;
  const std::optional<BoosterTip> tip = FindTip(LevelManager::Instance().CurrentLevelLimit());
  if (!tip || !IsUnlocked(tip->type)) return false;
  Show(*tip);
  return true;
}

void BoostTipsManager::Show(const BoosterTip& tip) {
  constexpr float kBegin = 0.8f;    // seconds
  constexpr float kInward = 0.35f;  // from the outermost columns: the bubble stays on the screen
  LevelManager& level = LevelManager::Instance();
  // Set before the view is looked for: without a view the tip still counts as given.
  m_hasTips = m_boostTipShow = m_boostTipsShouldClick = true;
  m_itemType = tip.type;
  m_boostTipsStep = level.CurrentLevelLimit();
  // The callback has nothing to do, as the timer itself is what BoostTipBegin asks.
  m_beginTimer.Start(kBegin, [] {});
  level.Map().Tips().Stop();
  board::TiledMapMono* view = level.Map().Mono();
  if (!view) return;
  // Only a hammer tip has a footprint. For the others the one cell stands in, so the list has at
  // least one entry, which the dereferences of left and right below need.
  const Cells cells = tip.footprint.empty() ? Cells{tip.at} : tip.footprint;
  m_hintCorner.Show(cells);
  m_boostTips =
      assets::ResourcePool::Instance().Pop<BoosterPromptBlock>("BoosterPromptBlock", &view->GetNode());
  if (!m_boostTips) return;
  const auto [left, right] = std::minmax_element(
      cells.begin(), cells.end(), [](const auto* a, const auto* b) { return a->Col() < b->Col(); });
  const board::TiledMap& map = level.Map();
  const float first = map.GetTiled(0, map.BoardLeftCol())->LocalPosition().x;
  const float last = map.GetTiled(0, map.BoardRightCol())->LocalPosition().x;
  engine::Vec3 at = tip.at->LocalPosition();
  at.x = ((*left)->LocalPosition().x + (*right)->LocalPosition().x) / 2;
  // The middle of the footprint, kept off the edges. std::clamp needs its limits in order, so the
  // outermost columns must lie at least 0.7 apart.
  at.x = std::clamp(at.x, first + kInward, last - kInward);
  m_boostTips->GetNode().SetLocalPosition(at);
  // With a top row of 4, a tip in row 4 or 5 gets its bubble below the cell, one in row 6 above
  // it.
  m_boostTips->Init(tip.type, tip.at->Row() < level.Map().BoardTopRow() + 2);
}

void BoostTipsManager::HideBoostTips() {
  // The exchange makes further calls harmless, such as the one from the destructor after the
  // player has already hidden the tip.
  if (!std::exchange(m_boostTipShow, false)) return;
  m_hintCorner.Hide();
  if (m_boostTips) m_boostTips->Hide();
  m_boostTips = nullptr;
}

// ---------------------------------------------------------------- reports

void BoostTipsManager::BoostTipsShowEvent(BoostTipWay way, int itemId) {
  m_way = way;
  m_itemId = itemId;
  level::ReportLevel(way == BoostTipWay::HaveBoost ? "levelprompt_have_show" : "levelprompt_coin_show",
                     {"game_current_level", "game_attempt_time", "prompt_boosterid", "prompt_step_num"},
                     {{"prompt_boosterid", "_" + std::to_string(itemId)},
                      {"prompt_step_num", std::to_string(m_boostTipsStep)}});
}

void BoostTipsManager::BoostTipsClickEvent(int itemId) {
  // The exchange stands last on purpose: a click on another item ends the test earlier and leaves
  // the flag for the right one, which is then reported once.
  if (m_way == BoostTipWay::None || itemId != m_itemId || !std::exchange(m_boostTipsShouldClick, false))
    return;
  level::ReportLevel(
      m_way == BoostTipWay::HaveBoost ? "levelprompt_have_click" : "levelprompt_coin_click_success",
      {"game_current_level", "game_attempt_time", "prompt_boosterid", "prompt_step_num", "click_step_num"},
      {{"prompt_boosterid", "_" + std::to_string(itemId)},
       {"prompt_step_num", std::to_string(m_boostTipsStep)},
       {"click_step_num", std::to_string(LevelManager::Instance().CurrentLevelLimit())}});
}

}  // namespace boosters
