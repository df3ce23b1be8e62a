#include "level/windows/UICtrlGameFailed.h"

#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "level/LevelManager.h"
#include "level/windows/LevelKind.h"
#include "level/windows/LevelServices.h"
#include "level/windows/LevelWays.h"
#include "level/windows/LevelWindowEvents.h"
#include "level/windows/RemoteSettings.h"
#include "player/User.h"
#include "ui/core/UIServices.h"

namespace level {
namespace {

using app::EventDispatcher;
using engine::On;
using Place = LevelServices::Place;
// A level that is won with one hit has no look of its own here.
using Looks = WindowLooks<UICtrlGameFailed, UICtrlGameFailedNormal, UICtrlGameFailedHardLevel,
                          UICtrlGameFailedSuperHardLevel, UICtrlGameFailedNormal>;

constexpr int kLevelText = 10131, kFailAudio = 8;
constexpr int kCoinTarget = 1;

void ForgetBoosters() {
  player::User::Instance().SelectedBoostList.clear();
  player::User::Instance().FreeSelectedBoostList.clear();
}

}  // namespace

void UICtrlGameFailed::OpenUI() { Looks::Open(); }
UICtrlGameFailed* UICtrlGameFailed::UICtrl() { return Looks::Get(); }
void UICtrlGameFailed::CloseUI() {
  if (UICtrlGameFailed* page = UICtrl()) page->Close();
}

void UICtrlGameFailed::InitCtrl() {
  UICtrlBase::InitCtrl();
  Show();
}

void UICtrlGameFailed::RegisterEvent() {
  UICtrlBase::RegisterEvent();
  for (const auto& group : uiview->Btns) {
    AddUIClickEvent(group->NormalBtn, On<&UICtrlGameFailed::OnClickAgain>(this));
    AddUIClickEvent(group->ADBtn, On<&UICtrlGameFailed::OnClickAdvert>(this));
  }
  AddUIClickEvent(uiview->CloseBtn, On<&UICtrlGameFailed::OnClickClose>(this));
}

void UICtrlGameFailed::Show() {
  UICtrlBase::Show();
  m_ifCloseClick = m_ifAgainClick = false;
  SetState();
}

void UICtrlGameFailed::SetState() {
  EventDispatcher::Notify(event::OnHidePanel);
  InitTarget();
  const int level = LevelManager::Instance().CurrentLevelScriptable().OpenLevel;
  uiview->TitleText_simple->SetString(engine::FormatText(config::GameTable::GetStr(kLevelText), level));
  ShowButtons(uiview->Btns, LevelServices::Current().IsAdvertOffered(Place::FreeBooster));
  ui::UIServices::Current().PlaySound(kFailAudio);
  PlayOpenAnim();
}

// A tick for each target that was reached, a cross for the others.
void UICtrlGameFailed::InitTarget() {
  UICtrlTarget::PushUICtrlTarget(m_targets);
  const LevelManager& manager = LevelManager::Instance();
  const config::LevelScriptable& level = manager.CurrentLevelScriptable();
  if (level.TargetDataList.empty()) return;
  const size_t board = std::min(size_t(std::max(0, manager.UnlockMapIndex)), level.TargetDataList.size() - 1);
  const std::vector<int>& missing = level.GameFailedRemainTargetDataList;
  for (size_t i = 0; i < level.TargetDataList[board].size(); ++i) {
    board::TargetData target = level.TargetDataList[board][i];
    UICtrlTarget* slot = UICtrlTarget::PopUICtrlTarget(uiview->TargetFather.Get(), target);
    if (!slot) continue;
    target.insteadCollectNumToImage = true;
    const int left = i < missing.size() ? missing[i] : target.needCollect;
    slot->SetStatus(target, target.lvldata->type == kCoinTarget ? 1 : left);
    m_targets.push_back(slot);
  }
  UICtrlTarget::FitRow(*uiview->TargetFather, m_targets.size());
}

// ---------------------------------------------------------------- buttons

void UICtrlGameFailed::OnClickAgain() {
  if (IsOpening() || std::exchange(m_ifAgainClick, true)) return;
  LevelServices& services = LevelServices::Current();
  const bool isFree = services.IsFreeLifeDue();
  if (!isFree && !services.HasLife()) return PlayCloseAni(CloseType::NoLifes);
  PlayCloseAni(isFree ? CloseType::FreeLive : CloseType::AgainBtn);
  EventDispatcher::Notify(event::GameRetry);
}

void UICtrlGameFailed::OnClickAdvert() {
  LevelServices& services = LevelServices::Current();
  if (IsOpening() || m_ifAgainClick || !services.IsAdvertReady(Place::FreeBooster)) return;
  m_ifAgainClick = true;
  EventDispatcher::Notify(event::GameRetry);
  if (!services.HasLife()) return PlayCloseAni(CloseType::NoLifes);
  services.ShowAdvert(Place::FreeBooster, [self = engine::Ref<UICtrlGameFailed>(this)](bool rewarded) {
    if (self) self->OnAdvertAnswer(rewarded);
  });
}

void UICtrlGameFailed::OnAdvertAnswer(bool rewarded) {
  if (rewarded) return PlayCloseAni(CloseType::ADShown);
  m_ifAgainClick = false;
  ShowButtons(uiview->Btns, false);
}

void UICtrlGameFailed::OnClickClose() {
  if (IsOpening() || m_ifAgainClick || std::exchange(m_ifCloseClick, true)) return;
  PlayCloseAni(CloseType::Close);
}

bool UICtrlGameFailed::AndroidBackPressed() {
  OnClickClose();
  return true;
}

// ---------------------------------------------------------------- the way on

void UICtrlGameFailed::PlayCloseAni(CloseType style) {
  LevelServices& services = LevelServices::Current();
  auto again = [self = engine::Ref<UICtrlGameFailed>(this)] {
    if (self) self->AgainBtnTrigger();
  };
  switch (style) {
    case CloseType::AgainBtn:
      if (EndPageAdverts::Get().fail) return again();
      return services.ShowInterstitial("failedpage", again);
    case CloseType::ADShown:
      return services.ShowFreeBooster(again);
    case CloseType::FreeLive:
      return services.ShowFreeLife(again);
    case CloseType::Close:
      ForgetBoosters();
      return Ways.LeaveToHome();
    case CloseType::NoLifes:
      m_ifAgainClick = false;  // the player may come back with lives
      return services.ShowBuyLives();
    default:
      return Close();
  }
}

void UICtrlGameFailed::AgainBtnTrigger() {
  if (LevelServices::Current().SpendLife()) {
    Close();
    return Ways.RetryLevel();
  }
  ForgetBoosters();
  LevelServices::Current().ShowBuyLives();
  Ways.LeaveToHome();
}

}  // namespace level
