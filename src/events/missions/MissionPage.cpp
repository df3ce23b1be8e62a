/*
 * Shows the missions of one stage at a time and plays what their claims bring. SelectStage builds
 * tabs and rows, and when the last row has come in, ClaimStage claims the whole stage if it is
 * ready. A tap on a single row claims just that one. Both ways book the claims with the event
 * first and then hand them to ShowClaims, which sends off the prizes, waits until none is flying,
 * opens boxes and goes on to the next stage. While a whole stage is being claimed, m_isPlaying
 * holds back taps on rows and tabs.
 */
#include "events/missions/MissionPage.h"

#include <algorithm>

#include "activities/LastPrize.h"
#include "activities/missions/MissionType.h"
#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "assets/AssetManager.h"
#include "config/GameTable.h"
#include "core/utils/Texts.h"
#include "engine/base/Format.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/guides/RulesGuide.h"
#include "ui/popups/UICtrlCommonTips.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace events {

using assets::AssetManager;
using config::GameTable::GetStr;
using engine::Ease;
using engine::Node;
using engine::Vec3;

namespace {

constexpr int kClaimedText = 22811, kLockedText = 22812, kStageText = 23979;
constexpr int kArriveAudio = 706, kFlyAudio = 707;
constexpr float kLeastProgress = 0.065f;            // that can be seen
constexpr float kRowGap = 0.13f, kRowTime = 0.35f;  // as they come
constexpr float kThanksTime = 0.5f, kClaimGap = 0.5f, kPressTime = 0.15f, kFlyTime = 0.55f;

}  // namespace

// ---------------------------------------------------------------- a row

void UIItemMission::OnCreated() {
  UIItemBase::OnCreated();
  AddUIClickEvent(button, [this] {
    if (OnTap) OnTap(stateHandle->CurState());
  });
}

void UIItemMission::Show(const MissionEvent& event, int index, int stage) {
  // The index must lie within the list. The list itself is temporary, but its pointers lead to the
  // stored missions, so the reference outlasts it.
  const MissionData& mission = *event.Missions()[size_t(index)];
  const int target = mission.GetStageTarget(stage), shown = std::min(mission.progress.Get(), target);
  const float part = target > 0 ? float(shown) / float(target) : 0;
  asker->sprite = AssetManager::LoadSprite(event.AskerOf(index));
  icon->sprite = AssetManager::LoadSprite(MissionType::GetIconPath(mission.Type()));
  prize->Set(event.PrizeIcon(stage), event.GetMissionStageScore(index, stage));
  title->SetString(engine::FormatText(GetStr(mission.Row() ? mission.Row()->TitleID : 0),
                                      core::Utils::GetNumberString(target)));
  progressText->SetString(core::Utils::GetProgressString(shown, target));
  // A little progress is drawn larger than it is: 1 of 50 would be 0.02 and is shown as 0.065,
  // while none at all stays empty.
  progress->SetValue(part > 0 ? std::max(part, kLeastProgress) : 0, false);
  // A row that has shown a claim before would otherwise keep its effect.
  claimEffect.SetActive(false);
  SetState(event.StateOf(mission, stage));
}

// ---------------------------------------------------------------- a tab

void UIItemMissionStage::OnCreated() {
  UIItemBase::OnCreated();
  AddUIClickEvent(toggle, [this] {
    if (OnTap) OnTap();
  });
}

void UIItemMissionStage::Show(int stage, const std::string& picture, bool isChosen) {
  const std::string text = engine::FormatText(GetStr(kStageText), stage);
  stageTitle->SetString(text);
  stageTitleOn->SetString(text);
  prizeIcon->sprite = AssetManager::LoadSprite(picture);
  Off.SetActive(!isChosen);
  On.SetActive(isChosen);
}

// ---------------------------------------------------------------- the page

void MissionPage::RegisterEvent() {
  AddUIClickEvent(Parts().infoBtn, [this] {
    // The guide points at this very button, so it has to go before the rules open.
    ui::CommonGuideHelper::TryCloseGuideAndGroupNext();
    OpenRules();
  });
}

void MissionPage::OnShow() {
  // Stages count from 1, so 0 makes the SelectStage below build the page even when the stage is
  // the same as last time.
  m_stage = m_flying = 0;
  m_isPlaying = false;
  Missions().ReportShown(IsOpenedByTap());
  // Keeps the event from opening the page again while progress comes in.
  Missions().IsPageShown = true;
  ShowClock(std::max(0.0, Missions().RemainTime()));
  // One hidden prize for each mission, under the same index as its row; Fly relies on that.
  Parts().Prizes->CreateCells(int(Missions().Missions().size()),
                              [](int, Node& prize) { prize.SetActive(false); });
  ShowTrack();
  SelectStage(Missions().CurStage());
}

// Once it points at the rules.
void MissionPage::OnOpenAnimationEnd() {
  auto& isExplained = Missions().IsExplained();
  // The flag is set by the callback of the guide, not when the guide starts.
  if (isExplained) return;
  ui::CommonGuideHelper::StartGuide(
      ui::RulesGuide(GuideType(), Parts().infoBtn->GetNode(), [&isExplained] { isExplained = true; }));
}

void MissionPage::OnClickClose() {
  // Captures the event and not the page, so the callback needs nothing of a page that has left.
  LeaveFor([event = &Missions()] { event->OnPageLeft(); });
}

// Its parts move on while it leaves the picture.
void MissionPage::OnEnd() {
  Missions().IsPageShown = false;
  // Its completion calls ClaimStage, which must not happen once the page has ended.
  m_lastRow.Kill();
  engine::KillTweens(this);
}

void MissionPage::SelectStage(int stage) {
  // Stores the new stage and compares it with the old one in a single step; the stage already
  // shown is not built again.
  if (stage == std::exchange(m_stage, stage)) return;
  Parts().Stages->CreateCells(Missions().MaxStage(), [=, this](int index, Node& node) {
    auto& tab = *node.Get<UIItemMissionStage>();
    tab.Show(index + 1, Missions().PrizeIcon(index + 1), index + 1 == stage);
    tab.OnTap = [this, index] {
      if (!m_isPlaying) SelectStage(index + 1);
    };
  });
  Parts().Missions->CreateCells(int(Missions().Missions().size()), [&](int index, Node& node) {
    auto& row = *node.Get<UIItemMission>();
    row.Show(Missions(), index, stage);
    row.OnTap = [this, index](MissionState state) { OnTapMission(index, state); };
    // A cell that is used again may still be growing from the last stage, and two tweens would
    // pull at its scale.
    engine::KillTweens(&node);
    node.SetLocalScale(0);
    m_lastRow =
        engine::TweenScale(&node, 1, kRowTime).SetDelay(kRowGap * float(index)).SetEase(Ease::OutBack);
  });
  // The last row has the longest delay, so by then all are in place: with four rows after 3 * 0.13
  // + 0.35 = 0.74 seconds. The rows must have been created by now for m_lastRow to be theirs.
  m_lastRow.OnComplete([this] { ClaimStage(); });
}

void MissionPage::OnTapMission(int index, MissionState state) {
  if (m_isPlaying) return;
  const std::vector<MissionData*> missions = Missions().Missions();
  const auto* row = Parts().Missions->GetComponent<UIItemMission>(index);
  if (index >= int(missions.size()) || !row) return;
  const auto tell = [](const std::string& text, Node& place) {
    ui::UICtrlCommonTips::ShowDescriptionTips(text, &engine::RectTransform::Ensure(place),
                                              ui::EArrowDirection::Down);
  };
  const MissionData& mission = *missions[size_t(index)];
  switch (state) {
    case MissionState::Locked:
      return tell(GetStr(kLockedText), row->prize->GetNode());
    case MissionState::Normal:
      return tell(engine::FormatText(GetStr(mission.Row() ? mission.Row()->DescriptionID : 0),
                                     mission.GetStageTarget(m_stage)),
                  row->icon->GetNode());
    case MissionState::WaitClaim:
      // The row looks claimable until its prize takes off. A second tap in that time gets nothing,
      // because the event goes by what is stored. Other rows can be tapped meanwhile, as
      // m_isPlaying stays off.
      if (auto claim = Missions().ClaimMissionStage(index, m_stage))
        ShowClaims({std::move(*claim)}, Alive()).Start();
      return;
    case MissionState::Claimed:
      ui::UICtrlCommonToast::OpenUI(GetStr(kClaimedText));
  }
}

// ---------------------------------------------------------------- claims

// All of it before anything moves: whatever becomes of the page, the player has it.
void MissionPage::ClaimStage() {
  if (m_isPlaying || !Missions().IsStageNeedAutoReward(m_stage)) return;
  std::vector<MissionClaim> claims;
  for (int i = 0; i < int(Missions().Missions().size()); ++i) {
    // Missions claimed by a tap before give nothing here and are left out. At least one claim
    // remains, since the check above demands a stage that is reached but not fully claimed.
    if (auto claim = Missions().ClaimMissionStage(i, m_stage)) claims.push_back(std::move(*claim));
  }
  m_isPlaying = true;
  ShowClaims(std::move(claims), Alive()).Start();
}

static rewards::RewardList Unseen(const std::vector<MissionClaim>& claims) {
  rewards::RewardList unseen;
  for (const MissionClaim& claim : claims) {
    for (const rewards::RewardList* prizes : {&claim.given, &claim.finalReward})
      unseen.insert(unseen.end(), prizes->begin(), prizes->end());
  }
  return unseen;
}

// Needs at least one claim, as it looks at the first and the last.
engine::Task<> MissionPage::ShowClaims(std::vector<MissionClaim> claims, engine::CancelToken shown) {
  // Asked before any box opens, because OpenBox may empty finalReward.
  const bool isLast = std::ranges::any_of(claims, [](const auto& each) { return !each.finalReward.empty(); });
  // Looks at the claims by reference, so what OpenBox takes out of them is no longer among the
  // unseen.
  const activities::ShownAtHome rest([&claims] { return Unseen(claims); }, isLast ? kLastPrizeText : 0);
  for (const MissionClaim& claim : claims) {
    if (&claim != &claims.front()) co_await engine::Seconds(kClaimGap);
    // Not waited for: a flight takes 0.15 + 0.55 = 0.7 seconds and the next starts after 0.5, so
    // they overlap.
    Fly(claim, shown).Start();
  }
  // The count is shared, so prizes from other claims that are still in the air are waited for as
  // well.
  co_await engine::Until([this] { return m_flying == 0; });
  for (MissionClaim& claim : claims) {
    if (claim.box >= 0) co_await OpenBox(claim, shown);
  }
  m_isPlaying = false;
  const MissionClaim& last = claims.back();
  // After a single tap the player may have chosen another tab meanwhile, and then the page stays
  // there. SelectStage ends in ClaimStage, so several finished stages follow one another by
  // themselves.
  if (last.isStageDone && m_stage == last.stage && last.stage < Missions().MaxStage())
    SelectStage(last.stage + 1);
}

engine::Task<> MissionPage::Fly(MissionClaim claim, engine::CancelToken) {
  auto* row = Parts().Missions->GetComponent<UIItemMission>(claim.mission);
  Node* prize = Parts().Prizes->GetItem(claim.mission);
  // Without a row or a prize to move, the claim still lands, so that the track above does not fall
  // behind.
  if (!row || !prize) co_return Land(claim);
  ++m_flying;
  engine::TweenPunchScale(&row->GetNode(), {-0.06f, -0.06f, 0}, kPressTime, 1);
  co_await engine::Seconds(kPressTime);
  app::AudiosManager::Instance().PlayOneShot(kFlyAudio);
  app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::OneShotNewCollect);
  if (m_stage == claim.stage) {  // the rows may be those of another by now
    row->SetState(MissionState::Claimed);
    row->claimEffect.SetActive(true);
    engine::TweenPunchScale(&row->asker->GetNode(), {0.18f, 0.18f, 0}, kThanksTime, 2);
  }
  const Vec3 start = row->prize->GetNode().Position(), end = PlaceOf(claim).Position();
  prize->Get<UIItemMissionPrize>()->Set(Missions().PrizeIcon(claim.stage), claim.score);
  prize->SetActive(true);
  prize->SetPosition(start);
  prize->SetLocalScale(1);
  // The way bends through a point halfway up but only a quarter of the way across: from x 0 to 400
  // it passes x 100.
  const std::vector<Vec3> way{{(start.x + end.x) / 2 + (start.x - end.x) / 4, (start.y + end.y) / 2, 0}, end};
  // Shrinks during the flight and takes just as long, so waiting for the path covers both.
  engine::TweenScale(prize, 0.5f, kFlyTime).SetEase(Ease::InQuad);
  co_await engine::TweenPathWorld(prize, way, kFlyTime).SetEase(Ease::InOutSine);
  prize->SetActive(false);
  app::AudiosManager::Instance().PlayOneShot(kArriveAudio);
  app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::Click);
  // Lands before the count goes down: ShowClaims opens boxes as soon as it is 0, and the track
  // must have this prize by then.
  Land(claim);
  --m_flying;
}

}  // namespace events
