#include "level/windows/UICtrlMenuPlay.h"

#include "config/GameTable.h"
#include "db/UserPrefs.h"
#include "engine/base/Format.h"
#include "level/LevelLoader.h"
#include "level/LevelManager.h"
#include "level/windows/LevelKind.h"
#include "level/windows/LevelPopups.h"
#include "level/windows/LevelServices.h"
#include "player/User.h"

namespace level {
namespace {

using engine::On;
using player::User;
using Place = LevelServices::Place;
using Looks = WindowLooks<UICtrlMenuPlayBase, UICtrlMenuPlayNormal, UICtrlMenuPlayHardLevel,
                          UICtrlMenuPlaySuperHardLevel, UICtrlMenuPlayOneHitWinLevel>;

constexpr int kLevelText = 10131, kPlayText = 10075, kFirstPlayText = 20240;

const config::LevelScriptable& ChosenLevel() { return LevelManager::Instance().CurrentLevelScriptable(); }

bool IsCoinLevel() {
  return KindOfLevel() != LevelKind::OneHitWin &&
         ChosenLevel().data.LevelType == config::MainLevelType::CoinLevel;
}

}  // namespace

bool OpenLevelStart(int level) {
  config::LevelScriptable data;
  if (!LoadLevel(level, data)) return false;
  LevelManager::Instance().SetLevel(std::move(data));
  UICtrlMenuPlayBase::OpenUI(OpenMenuPlayWay::enClickLevelBtn);
  return true;
}

// ---------------------------------------------------------------- opened

void UICtrlMenuPlayBase::OpenUI(OpenMenuPlayWay openWay) {
  if (ChosenLevel().OpenLevel < 1) return;
  m_openWay = openWay;
  if (IsCoinLevel()) {
    ui::GUIManager::Instance().OpenUI<UICtrlMenuPlayCoinLevel>();
  } else {
    Looks::Open();
  }
}

UICtrlMenuPlayBase* UICtrlMenuPlayBase::GetUI() {
  return IsCoinLevel() ? ui::GUIManager::Instance().GetUI<UICtrlMenuPlayCoinLevel>() : Looks::Get();
}

void UICtrlMenuPlayBase::InitCtrl() {
  UICtrlBase::InitCtrl();
  Show();
}

void UICtrlMenuPlayBase::RegisterEvent() {
  UICtrlBase::RegisterEvent();
  AddUIClickEvent(uiview->BlackBack_btn, On<&UICtrlMenuPlayBase::OnClickClose>(this));
  AddUIClickEvent(uiview->CloseBtn_btn, On<&UICtrlMenuPlayBase::OnClickClose>(this));
  for (const auto& group : uiview->Btns) {
    AddUIClickEvent(group->NormalBtn, On<&UICtrlMenuPlayBase::OnClickPlay>(this));
    AddUIClickEvent(group->ADBtn, On<&UICtrlMenuPlayBase::OnClickAdvert>(this));
  }
}

void UICtrlMenuPlayBase::Show() {
  UICtrlBase::Show();
  m_isPlayClicked = m_isCloseClicked = false;
  SetState();
}

void UICtrlMenuPlayBase::SetState() {
  const int level = ChosenLevel().OpenLevel;
  uiview->TitleTexts_simple->SetString(engine::FormatText(config::GameTable::GetStr(kLevelText), level));
  ChangeBtnState(LevelServices::Current().IsAdvertOffered(Place::FreeBooster));
  PlayOpenAnim();
}

void UICtrlMenuPlayBase::ChangeBtnState(bool hasAdvert) {
  ShowButtons(uiview->Btns, hasAdvert);
  const bool isFirstTry = db::UserPrefs::IsFirstTry();
  if (uiview->SinglePlayBtnDesc_simple) {
    const bool invites = isFirstTry && User::Instance().IsPurchaseMode();
    uiview->SinglePlayBtnDesc_simple->SetString(invites ? kFirstPlayText : kPlayText);
  }
}

// ---------------------------------------------------------------- answered

void UICtrlMenuPlayBase::OnClickPlay() {
  if (std::exchange(m_isPlayClicked, true)) return;
  LevelServices& services = LevelServices::Current();
  if (services.IsFreeLifeDue()) return PlayCloseAni(CloseType::FreeLive);
  if (!services.HasLife()) return PlayCloseAni(CloseType::NoLives);
  if (services.SpendLife()) PlayCloseAni(CloseType::HaveLives);
}

void UICtrlMenuPlayBase::OnClickAdvert() {
  LevelServices& services = LevelServices::Current();
  if (m_isPlayClicked || !services.IsAdvertReady(Place::FreeBooster)) return;
  m_isPlayClicked = true;
  if (!services.HasLife()) return PlayCloseAni(CloseType::NoLives);
  services.ShowAdvert(Place::FreeBooster, [self = engine::Ref<UICtrlMenuPlayBase>(this)](bool rewarded) {
    if (self) self->OnAdvertAnswer(rewarded);
  });
}

void UICtrlMenuPlayBase::OnAdvertAnswer(bool rewarded) {
  if (rewarded) return PlayCloseAni(CloseType::ADShown);
  m_isPlayClicked = false;
  ChangeBtnState(false);
}

void UICtrlMenuPlayBase::OnClickClose() {
  if (IsOpening() || std::exchange(m_isCloseClicked, true)) return;
  PlayCloseAni(CloseType::Close);
}

bool UICtrlMenuPlayBase::AndroidBackPressed() {
  OnClickClose();
  return true;
}

void UICtrlMenuPlayBase::PlayCloseAni(CloseType closeType) {
  const int level = ChosenLevel().OpenLevel;
  Close();
  LevelServices& services = LevelServices::Current();
  const auto forgetBoosters = [] {
    User::Instance().SelectedBoostList.clear();
    User::Instance().FreeSelectedBoostList.clear();
  };
  switch (closeType) {
    case CloseType::HaveLives:
      return Ways.PlayLevel(level);
    case CloseType::NoLives:
      forgetBoosters();
      return services.ShowBuyLives();
    case CloseType::Close:
      return forgetBoosters();
    case CloseType::ADShown:
      return services.ShowFreeBooster([level] { Ways.PlayLevel(level); });
    case CloseType::FreeLive:
      return services.ShowFreeLife([level] { Ways.PlayLevel(level); });
    default:
      return;
  }
}

// ---------------------------------------------------------------- targets

void UICtrlMenuPlayNormal::SetState() {
  BuildTargets();
  UICtrlMenuPlayBase::SetState();
}

void UICtrlMenuPlayNormal::BuildTargets() {
  UICtrlTarget::PushUICtrlTarget(m_targets);
  const auto& boards = ChosenLevel().TargetDataList;
  if (boards.empty()) return uiview->TargetGroupBorad.SetActive(false);
  for (const board::TargetData& target : boards.back()) {  // the last board's are those of the whole level
    UICtrlTarget* slot = UICtrlTarget::PopUICtrlTarget(uiview->TargetFather.Get(), target);
    if (!slot) continue;
    slot->SetInfos(target, false);
    m_targets.push_back(slot);
  }
  UICtrlTarget::FitRow(*uiview->TargetFather, m_targets.size());
}

}  // namespace level
