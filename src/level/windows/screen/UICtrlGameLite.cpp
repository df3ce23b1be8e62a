/*
 * Keeps the lite level screen in step with the running level. SetUp takes one slot per target from
 * the pool of UICtrlTarget, and slot i stands for target i of the level's list from then on. Board
 * events then refresh the limit and the counts, and hand the map the points that collected pieces
 * fly to. Hide and OnShow switch the board together with the panel, and s_open lets the static
 * lookup find the screen that is open.
 */
#include "level/windows/screen/UICtrlGameLite.h"

#include <algorithm>

#include "board/map/BoardEvents.h"
#include "board/map/TiledMap.h"
#include "board/moves/FSM.h"
#include "board/view/TiledMapMono.h"
#include "config/level/LevelScriptableData.h"
#include "engine/base/Format.h"
#include "level/LevelManager.h"

namespace level {
namespace {

using engine::On;

constexpr const char* PITY_GAME_LEVEL_INTO_ANIM = "ui_anim_UICtrlPityGameLevel_into";
constexpr const char* PITY_GAME_LEVEL_OUT_ANIM = "ui_anim_UICtrlPityGameLevel_out";

UICtrlGameLite* s_open = nullptr;  // this one, or the window of a story, which derives from it

// Without a target list this gives a shared empty vector, so callers can loop without a null
// check.
std::vector<config::TargetData>& Targets() {
  static std::vector<config::TargetData> none;
  auto* targets = LevelManager::Instance().TargetDataList;
  return targets ? *targets : none;
}

}  // namespace

void UICtrlGameLite::InitCtrl() {
  s_open = this;
  SetUp();
}

void UICtrlGameLite::RegisterEvent() {
  AddUIClickEvent(uiview->BackButton, [this] { OnClickBack(); });
  AddEvent(board::event::GameLimitChanged, On<&UICtrlGameLite::OnGameLimitChanged>(this));
  AddEvent(board::event::TargetCountChange, On<&UICtrlGameLite::OnTargetCountChange>(this));
  // The panel stands by then.
  AddEvent(board::event::OnTiledStabled, On<&UICtrlGameLite::RequestTargetPos>(this));
  AddEvent(board::event::OneStepHasStabled, On<&UICtrlGameLite::RequestTargetPos>(this));
}

void UICtrlGameLite::SetUp() {
  uiview->BlackBackGround.SetActive(false);
  OnGameLimitChanged();
  // Slots of an earlier board go back to the pool first, so a second SetUp starts with an empty
  // list and not with doubled slots.
  UICtrlTarget::PushUICtrlTarget(m_curTimeTargetsCtrls);
  const auto& targets = Targets();
  // Stops at the first target that has no place; without target_Parent no slot is made at all.
  for (size_t i = 0; i < targets.size() && ParentOf(i); ++i) {
    UICtrlTarget* slot = UICtrlTarget::PopUICtrlTarget(ParentOf(i), targets[i]);
    // An empty slot is stored as well, or the later slots would no longer match their targets by
    // index.
    m_curTimeTargetsCtrls.push_back(slot);
    if (!slot) continue;
    slot->LoadCollectEff();
    slot->SetInfos(targets[i], true);
  }
  ShowTargetNum();
  RequestTargetPos();
}

// ---------------------------------------------------------------- targets

engine::Node* UICtrlGameLite::ParentOf(size_t target) const {
  if (!uiview->target_Parent) return nullptr;
  return target < uiview->TopTargetParents.size() ? uiview->TopTargetParents[target].Get()
                                                  : uiview->target_Parent.Get();
}

// Leaving, the panel takes the slots along; what flies goes to where they will be again.
engine::Vec3 UICtrlGameLite::FlyPosition(size_t target) const {
  const auto& slot = m_curTimeTargetsCtrls[target];
  if (!slot || !slot->IsViewValid()) return {};
  const engine::Node& node = slot->View()->GetNode();
  engine::Vec3 place = node.Position();
  const engine::Node* parent = ParentOf(target);
  // The parent's shift since Hide is taken off again: if the parent was at x 0 and is now at 300,
  // a slot seen at 320 counts as standing at 20.
  if (isHiding && parent && target < m_visibleParentPositions.size()) {
    place = place - (parent->Position() - m_visibleParentPositions[target]);
  }
  return InBoardWorld(node, place);
}

void UICtrlGameLite::RequestTargetPos() {
  auto& targets = Targets();
  if (m_curTimeTargetsCtrls.empty()) return;
  // Each target gets the point of its own slot; the last slot's point also goes to the map as the
  // separate second argument.
  for (size_t i = 0; i < m_curTimeTargetsCtrls.size(); ++i) targets[i].pos = FlyPosition(i);
  LevelManager::Instance().Map().OnGetTargetPos(targets, FlyPosition(m_curTimeTargetsCtrls.size() - 1));
}

bool UICtrlGameLite::TryGetCurrentTargetPos(int collectId, engine::Vec3& position) {
  // The caller's value is overwritten even when the answer is false.
  position = {};
  if (!s_open) return false;
  const auto& targets = Targets();
  for (size_t i = 0; i < targets.size() && i < s_open->m_curTimeTargetsCtrls.size(); ++i) {
    if (targets[i].lvldata->type != collectId) continue;
    position = s_open->FlyPosition(i);
    return true;
  }
  return false;
}

void UICtrlGameLite::ShowTargetNum() {
  if (!uiview->targetNum) return;
  const auto& targets = Targets();
  if (targets.empty()) return uiview->targetNum->SetString(std::string());
  // The text follows the first target alone. With a count of 12 and 9 still needed it reads 3/12;
  // with a count below 1 the amount still needed serves as the total, so it starts at 0.
  const int left = targets.front().needCollect, count = targets.front().lvldata->count;
  const int total = count >= 1 ? count : left;
  const int done = std::clamp(total - left, 0, std::max(total, 0));
  uiview->targetNum->SetString(engine::Format("{}/{}", done, total));
  // Runs on each refresh that finds the target complete, also from SetUp, so an override has to
  // bear repeated calls.
  if (total >= 1 && done >= total) OnTargetNumDisplayCompleted();
}

void UICtrlGameLite::OnTargetCountChange(int type, int amount, bool showEffect) {
  UICtrlTarget::OnCollected(m_curTimeTargetsCtrls, type, amount, showEffect);
  if (!Targets().empty()) ShowTargetNum();
}

void UICtrlGameLite::OnGameLimitChanged() {
  uiview->limit_simple->SetString(std::to_string(LevelManager::Instance().CurrentLevelLimit()));
  if (uiview->LimitRoot_trans) uiview->LimitRoot_trans->SetLocalScale(1);
}

// ---------------------------------------------------------------- the way back

bool UICtrlGameLite::IsBoardStable() {
  return board::FSM::Instance().IsFinished() && LevelManager::Instance().IsReady();
}

void UICtrlGameLite::Tick() {
  if (uiview->BackButton) uiview->BackButton->interactable = IsBoardStable() && !isHiding;
}

void UICtrlGameLite::OnClickBack() {
  // Asked again here, because the board may have started moving since Tick last set the button.
  if (IsBoardStable()) OnBackButtonClicked();
}

// ---------------------------------------------------------------- hidden and shown

void UICtrlGameLite::ShowBoard(bool shown) {
  if (board::TiledMapMono* board = LevelManager::Instance().Map().Mono()) board->GetNode().SetActive(shown);
}

void UICtrlGameLite::Hide() {
  // A second Hide must not get further: it would record the places of a panel that is already
  // moving out, and FlyPosition would measure from those.
  if (std::exchange(isHiding, true)) return;
  m_visibleParentPositions.clear();
  for (size_t i = 0; i < m_curTimeTargetsCtrls.size(); ++i) {
    m_visibleParentPositions.push_back(ParentOf(i)->Position());
  }
  ShowBoard(false);
  if (uiview->HidePanel_ani) uiview->HidePanel_ani->Play(PITY_GAME_LEVEL_OUT_ANIM);
}

void UICtrlGameLite::OnShow() {
  isHiding = false;
  ShowBoard(true);
  if (uiview->HidePanel_ani) uiview->HidePanel_ani->Play(PITY_GAME_LEVEL_INTO_ANIM);
}

void UICtrlGameLite::Close() {
  UICtrlBase::Close();
  // This empties the list, so the same call in OnEnd finds nothing left to return.
  UICtrlTarget::PushUICtrlTarget(m_curTimeTargetsCtrls);
}

void UICtrlGameLite::OnEnd() {
  // A window opened later may have taken s_open over, and its entry must survive the end of this
  // one.
  if (s_open == this) s_open = nullptr;
  UICtrlTarget::PushUICtrlTarget(m_curTimeTargetsCtrls);
}

}  // namespace level
