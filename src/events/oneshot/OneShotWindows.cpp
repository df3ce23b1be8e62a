/*
 * Draws the cup's windows, banner and icon from what OneShotManager knows. The table page does the
 * most: on showing it remembers the old state and takes the gifts that are due, and once open it
 * plays bar and fire from old to new. FireOnPage in the manager links one visit to the next. The
 * other views read the manager when shown or refreshed and change nothing in it.
 */
#include "events/oneshot/OneShotWindows.h"

#include "app/device/AudiosManager.h"
#include "config/GameTable.h"
#include "core/names/CommonSourceAlias.h"
#include "engine/base/Format.h"
#include "engine/motion/Tween.h"
#include "events/oneshot/OneShotTable.h"
#include "home/HomepageManager.h"
#include "rewards/ui/RewardWindows.h"

namespace events {

using app::PlaySound;
using config::GameTable::OneShotRewardTableAsset;
using engine::Ease;
using engine::Seconds;

namespace {

enum Audio { Grows = 214, AtItsBest = 270, Gift = 178 };

std::string Times(int factor) { return engine::Format("x{}", factor); }

}  // namespace

// ---------------------------------------------------------------- the fire

static float HeightOf(int step) { return 0.3f + 0.13f * float(step); }

// Steps up to the given one are lit, and that one alone is chosen. A template may have fewer steps
// than there are factors, but not more, as both are read by the same index.
void UIItemStreakFire::Show(int step) const {
  const std::span<const int> factors = OneShotManager::Instance().WinCountScoreFactor();
  for (size_t i = 0; i < Steps.size(); ++i) {
    Steps[i]->Factor->SetString(Times(factors[i]));
    Steps[i]->Lit.SetActive(int(i) <= step);
    Steps[i]->Chosen.SetActive(int(i) == step);
  }
  // The scale runs from 0.3 at step 0 to 0.82 at step 4.
  if (Flame) Flame->SetLocalScale(HeightOf(step));
}

void UIItemStreakFire::Burn(int from, int to) const {
  constexpr float kGrows = 0.5f, kGoesOut = 0.25f, kComesBack = 0.6f;
  // Sets the final state at once; the animations below then start from an earlier look and end in
  // it.
  Show(to);
  if (from == to) return;
  // A streak lost and begun anew also counts as out: from 4 to 1 the flame dies and comes back at
  // 0.43.
  const bool isOut = to < from;
  if (!isOut) PlaySound(to + 1 == int(Steps.size()) ? AtItsBest : Grows);
  const engine::Ref<engine::Node>& step = Steps[size_t(to)]->Root();
  step->SetLocalScale(0.6f);
  engine::TweenScale(step.Get(), 1, kGrows).SetEase(Ease::OutBack);
  Smoke.SetActive(isOut);
  if (!Flame) return;
  // Show has already set the new height, so the old one is put back to grow or shrink from.
  Flame->SetLocalScale(HeightOf(from));
  if (!isOut) return (void)engine::TweenScale(Flame.Get(), HeightOf(to), kGrows).SetEase(Ease::OutBack);
  engine::TweenScale(Flame.Get(), 0, kGoesOut);
  // It waits 0.85 seconds: 0.25 for the flame to vanish and 0.6 of smoke alone.
  engine::TweenScale(Flame.Get(), HeightOf(to), kGrows).SetDelay(kGoesOut + kComesBack);
}

// ---------------------------------------------------------------- before the first level

void UICtrlOneShotOpen::Refresh(const RaceProgress& progress) {
  RacePage::Refresh(progress);
  uiview->Fire->Show(int(uiview->Fire->Steps.size()) - 1);  // as it can be
}

// The button starts a level and no race; the join follows in the manager once a level is won.
void UICtrlOneShotOpen::OnPlay() {
  const RaceProgress progress = Race().Progress();
  if (progress.step == RaceStep::Decided || IsTooLate(progress)) return RacePage::OnPlay();
  activities::IsOnlineOrSays();  // else the level is played, and joins nothing
  Answer([] { home::HomepageManager::Instance().ClickLevelBtn(); });
}

// ---------------------------------------------------------------- who stands where

void UICtrlOneShotList::RegisterEvent() {
  RaceTable::RegisterEvent();
  AddUIClickEvent(uiview->GiftBtn, [] { UICtrlOneShotReward::OpenUI(); });
}

void UICtrlOneShotInstruction::OnShow() {
  constexpr int kUpTo = 918803;
  // The last factor is the highest, 10 or 100 depending on the ratio.
  uiview->Steps->SetStringFormat(kUpTo, OneShotManager::Instance().WinCountScoreFactor().back());
}

void UICtrlOneShotList::OpenRules() const { UICtrlOneShotInstruction::OpenUI(); }

void UICtrlOneShotList::InitCtrl() {
  RaceTable::InitCtrl();
  uiview->Slider->EnableBottomCell([this](engine::Node* root) { return AddRow(root); });
}

// What he has won since he looked last is his at once; the bar and the fire only tell it.
void UICtrlOneShotList::OnShow() {
  OneShotManager& cup = OneShotManager::Instance();
  cup.UpdateRobot();
  // Must come before TakeGifts, which overwrites the values TrackSeen reads. With needs of 10 and
  // 20, 4 points seen and 13 now, this keeps 4 of 10, while the manager goes on with 3 of 20.
  m_before = cup.TrackSeen();
  m_gifts = cup.TakeGifts(core::CommonSourceAlias::OneShotProcess);
  RaceTable::OnShow();
  ShowTrack(m_before);
  uiview->Fire->Show(cup.FireOnPage);
}

void UICtrlOneShotList::OnOpenAnimationEnd() {
  RaceTable::OnOpenAnimationEnd();
  OneShotManager& cup = OneShotManager::Instance();
  const int fire = cup.SelfFactorIndex();
  // The exchange hands over the old height and stores the new one, so the next visit burns from
  // here.
  uiview->Fire->Burn(std::exchange(cup.FireOnPage, fire), fire);
  FillBar(m_before, Alive()).Start();
}

void UICtrlOneShotList::ShowTrack(const OneShotTrack& track) {
  constexpr int kAllWon = 20688;
  // With all gifts won the need is 0; the 1 avoids an empty range and lets the value 1 fill the
  // bar.
  const int need = std::max(1, track.need);
  uiview->GiftBar->SetValueRange({0, float(need)});
  uiview->GiftBar->SetValue(track.IsAllWon() ? 1 : float(track.score), false);
  uiview->GiftText->SetString(track.IsAllWon() ? config::GameTable::GetStr(kAllWon)
                                               : engine::Format("{}/{}", track.score, need));
}

engine::Task<> UICtrlOneShotList::FillBar(OneShotTrack track, engine::CancelToken) {
  constexpr float kBoxOpens = 0.3f;
  const OneShotTrack now = OneShotManager::Instance().Track();
  // One round per gift passed: the bar fills to its need, the box jumps, and the next gift starts
  // from 0. From 4 of 10 to 3 of 20 it runs 4 to 10 and then, after the loop, 0 to 3. If no gift
  // was passed, just the last stretch plays.
  for (; track.gift < now.gift; track = {track.gift + 1, 0, OneShotManager::NeedOf(track.gift + 1)}) {
    ShowTrack(track);
    co_await uiview->GiftBar->SetValueByTweenAsync(float(track.need), false);
    PlaySound(Gift);
    engine::TweenPunchScale(&uiview->GiftBtn->GetNode(), {0.3f, 0.3f, 0}, kBoxOpens);
    co_await Seconds(kBoxOpens);
  }
  ShowTrack(track);
  if (now.IsAllWon()) co_return;
  co_await uiview->GiftBar->SetValueByTweenAsync(float(now.score), false);
  ShowTrack(now);
}

// Behind the level's card they would have to wait until he is home again.
void UICtrlOneShotList::OnPlay() {
  // ShowGifts returns without calling its callback when there are no gifts, so that case must go
  // to the base class or the level would not start.
  if (m_gifts.empty() || IsFromLevelCard() || Race().Progress().step != RaceStep::Running)
    return RaceTable::OnPlay();
  Answer([this] { ShowGifts([] { home::HomepageManager::Instance().ClickLevelBtn(); }); });
}

void UICtrlOneShotList::ShowGifts(std::function<void()> then) {
  constexpr int kGifts = 21672;
  if (m_gifts.empty()) return;
  auto gifts = ui::AutoPopUIManager::CreateConfig<rewards::UICtrlCommonReward>(
      ui::UIPopDefinitionEnum::MAIN_ONE_SHOT_REWARD,
      {.RewardDataList = std::exchange(m_gifts, {}), .TitleStrId = kGifts});
  gifts.CompleteCallback = std::move(then);
  ui::AutoPopUIManager::Instance().OpenUI(std::move(gifts));
}

// ---------------------------------------------------------------- the gifts on the way

void UICtrlOneShotReward::OnShow() {
  const OneShotTrack track = OneShotManager::Instance().Track();
  ShowClock(OneShotManager::Instance().RemainTime());
  uiview->MainSlider->InitWithIndex(
      int(OneShotRewardTableAsset.Rows().size()), track.gift,
      [](engine::Node* root) { return UICtrlOneShotRewardItem::OpenChildUI(root); });
}

void UICtrlOneShotRewardItem::OnRefresh() {
  // Gifts that are reached but not yet taken count as passed, so they show as got. When all are
  // won the index equals the number of rows, and no row is current.
  const int gift = OneShotManager::Instance().Track().gift;
  const OneShotRewardTableData& row = OneShotRewardTableAsset.Rows().at(size_t(Index));
  uiview->LevelTxt->SetString(std::to_string(row.ID));
  uiview->Current.SetActive(Index == gift);
  uiview->Got.SetActive(Index < gift);
  uiview->Rewards->Config({.ItemAdjustScale = 0.62f, .ShowPlusTag = false}).Show(row.RewardId);
}

// ---------------------------------------------------------------- below a level's card, and at home

void UICtrlBuffBannerOneShot::RegisterEvent() {
  AddUIClickEvent(uiview->BgBtn, [] { OpenFromLevelCard(OneShotManager::Instance()); });
  // The manager sends this after a lost level and when the time becomes known, so an open banner
  // follows the fire.
  AddEvent(event::OnRaceChanged, engine::On<&UICtrlBuffBannerOneShot::OnShow>(this));
}

void UICtrlBuffBannerOneShot::OnShow() {
  home::ActBannerManager::SetBannerTitleBg(uiview->Board.Get(), uiview->Line.Get());
  InitCommonClock(uiview->ClockRoot.Get(), OneShotManager::Instance().RemainTime(), "CommonActivityClock");
  uiview->Fire->Show(OneShotManager::Instance().SelfFactorIndex());
}

// What the fire pays now; it grows as the points of a won level land, and is out after a lost one.
void UICtrlIconOneShot::Refresh() {
  OneShotManager& cup = OneShotManager::Instance();
  ShowRaceOnIcon(*uiview, cup);
  // While points are still flying the icon keeps its old factor and bar; they change in a refresh
  // after the last has landed.
  if (cup.CurrentCollectNum() > 0) return;
  const bool isRunning = cup.IsRacing();
  const OneShotTrack track = cup.Track();
  uiview->IconSideBanner_obj.SetActive(isRunning);
  uiview->IconSliceProgressBarBG_obj.SetActive(isRunning && !track.IsAllWon());
  // Skipped when all is won, because the need is 0 then.
  if (!track.IsAllWon()) uiview->IconSliceProgressBar->ShowPercentDirectly(track.score, track.need);
  const int fire = cup.SelfFactorIndex();
  if (m_fire == fire) return;
  uiview->IconSideBannerNum_txt->SetString(Times(cup.WinCountScoreFactor()[size_t(fire)]));
  // The first refresh finds -1 and sets the text without animation; from then on a changed factor
  // plays it.
  if (std::exchange(m_fire, fire) >= 0) uiview->IconSideBannerNum_anim->Play("ui_anim_SideBanner_text");
}

}  // namespace events
