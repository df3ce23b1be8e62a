/*
 * Shows the match over the board while a level is played. Each tick takes at most one entry from
 * the queue, lets its number fly to the target and moves the bar on arrival. The bar is computed
 * from the scores that Clash() holds and not from the entries, so a number that can't be shown
 * costs only the sight of it. m_stage is the stage on display, and it changes only in
 * RefreshPlayers. m_isDecided holds the bar still from a result until the next opponent is there.
 */
#include "events/championsclash/UICtrlChampionsClashGameBanner.h"

#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "board/map/BoardEvents.h"
#include "board/moves/FSM.h"
#include "config/GameTable.h"
#include "core/utils/Texts.h"
#include "engine/motion/Sequence.h"
#include "events/championsclash/ChampionsClashActivityManager.h"
#include "level/LevelManager.h"
#include "level/windows/screen/BoardPlaces.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/widgets/progress/CommonActivityClock.h"

namespace events {
namespace {

using app::VibrateManager;
using app::VibrateScene;
using engine::Ease;
using engine::On;

constexpr int kBannerGuide = 23790;
constexpr int kArriveAudio = 824;

}  // namespace

// ---------------------------------------------------------------- what flies

void UIItemChampionsClashScore::ShowAt(engine::Vec3 position) {
  GetNode().SetPosition(position);
  GetNode().SetLocalScale(0);
  engine::TweenScale(&GetNode(), 1, 0.2f).SetEase(Ease::OutBack);
}

// 15 with a multiplier of 2 reads "+15 x2", and a multiplier of 1 is left out. A score of 0 gives
// an empty text, so the item for a lollipop stays blank until the first pieces are reached.
void UIItemChampionsClashScore::SetScore(int score, int multiplier) {
  const std::string times = multiplier > 1 ? " x" + std::to_string(multiplier) : "";
  ScoreText->SetString(score > 0 ? "+" + core::Utils::GetNumberString(score) + times : "");
}

// Rests for 0.35 s, then moves and shrinks together for 0.35 s, so it arrives after 0.7 s. The
// callback runs before the item is given back.
void UIItemChampionsClashScore::FlyTo(engine::Node& target, std::function<void()> onArrived) {
  constexpr float kReadable = 0.35f, kFlight = 0.35f;
  engine::MakeSequence()
      .AppendInterval(kReadable)
      .Append(engine::TweenMoveWorld(&GetNode(), target.Position(), kFlight).SetEase(Ease::InBack, 1.1f))
      .Join(engine::TweenScale(&GetNode(), 0.6f, kFlight).SetEase(Ease::InQuad))
      .OnComplete([this, onArrived = std::move(onArrived)] {
        onArrived();
        Recycle();
      })
      .SetTarget(&GetNode());
}

// Stops the motion first, so that an item given back in the middle of it isn't moved any further.
// The flight names this node as its target for the same reason.
void UIItemChampionsClashScore::Recycle(float delay) {
  engine::KillTweens(&GetNode());
  UIItemBase::Recycle(delay);
}

// ---------------------------------------------------------------- the two

void UICtrlChampionsClashGameBanner::RegisterEvent() {
  using Self = UICtrlChampionsClashGameBanner;
  AddEvent(event::OnChampionsClashStageWinInGame, On<&Self::OnStageWon>(this));
  AddEvent(event::OnChampionsClashFinalWinInGame, On<&Self::OnRunWon>(this));
  AddEvent(event::OnChampionsClashStageLoseInGame, On<&Self::OnRunLost>(this));
  AddEvent(event::OnChampionsClashOpponentStallChanged, On<&Self::OnStallChanged>(this));
  AddEvent(event::OnChampionsClashCheckGuideInGame, On<&Self::OnScored>(this));
  // Points only note that the guide is due. It is tried when the board has come to rest.
  AddEvent(board::event::OneStepHasStabled, On<&Self::TryStartGuide>(this));
  AddUIClickEvent(uiview->detailBtn, [this] { ShowDetail(); });
  AddUIClickEvent(uiview->detailCloseBtn, [this] { HideDetail(); });
}

void UICtrlChampionsClashGameBanner::OnShow() {
  uiview->toast.SetActive(false);
  HideDetail();
  RefreshPlayers();
  // Set without motion, as there is no earlier value to move from.
  RefreshProgressBar(false);
}

void UICtrlChampionsClashGameBanner::OnWindowOpened() {
  uiview->bannerRoot.SetActive(true);
  engine::TweenScale(&uiview->bannerRoot->GetNode(), 1, 0.3f).StartAt(0.7f).SetEase(Ease::OutBack);
  TryShowStall();
}

void UICtrlChampionsClashGameBanner::OnGameUIStateFree() {
  // The notice may have been held back while the banner was covered, so it is tried again.
  m_isCovered = false;
  TryShowStall();
}

// Runs on show and again for each new opponent. Index 0 is the player and 1 his opponent, in
// m_players as in the view's sides.
void UICtrlChampionsClashGameBanner::RefreshPlayers() {
  m_stage = Clash().CurStage();
  const ChampionsClashPair pair = Clash().GetSelfAndOtherPlayer(m_stage);
  for (size_t i = 0; i < m_players.size(); ++i) {
    const ChampionsClashPlayer& player = i == 0 ? pair.self : pair.other;
    const ChampionsClashBannerSide& side = *uiview->sides[i];
    side.winObj.SetActive(false);
    if (!player) continue;
    // The item is made once and only filled anew for the next opponent.
    if (!m_players[i]) {
      m_players[i] = ui::GUIManager::Instance().AddUIItem<UIItemChampionsClashPlayer>(side.playerRoot.Get());
    }
    if (m_players[i])
      m_players[i]->SetPlayer(player,
                              {.isHighlighted = true, .isLocked = player.IsStall(), .isNamed = false});
  }
}

// Changes the lock alone, so the rest of the opponent's item isn't drawn again.
void UICtrlChampionsClashGameBanner::OnStallChanged() {
  const ChampionsClashPair pair = Clash().GetSelfAndOtherPlayer(m_stage);
  if (m_players[1] && pair.other) m_players[1]->SetLocked(pair.other.IsStall());
}

// ---------------------------------------------------------------- who is ahead

float UICtrlChampionsClashGameBanner::ProgressOf(int self, int other) {
  // Half plus the lead as a share of all points. 220 against 180 gives (200 + 40) / 400 = 0.6, as
  // long as MIN_TOTAL_SCORE isn't above 400. The minimum keeps the first few points from throwing
  // the bar to one side.
  const float total = float(std::max(self + other, MIN_TOTAL_SCORE));
  // The ends are cut off so that both sides stay visible: 300 against 100 would give 1.0 and
  // becomes 0.8.
  return std::clamp((total / 2 + float(self - other)) / total, 0.2f, 0.8f);
}

void UICtrlChampionsClashGameBanner::RefreshProgressBar(bool isMoving) {
  const ChampionsClashPair pair = Clash().GetSelfAndOtherPlayer(m_stage);
  // While a result is on display, numbers that arrive late must not move the bar.
  if (m_isDecided || !pair.self || !pair.other) return;
  const int self = pair.self.GetScore(m_stage), other = pair.other.GetScore(m_stage);
  ShowLead(self - other);
  if (isMoving) {
    uiview->progressBar->SetValueByTween(ProgressOf(self, other), false);
  } else {
    uiview->progressBar->SetValue(ProgressOf(self, other), false);
  }
}

// The two sides always show opposite numbers: a lead of 40 gives "+40" here and -40 there. A tie
// shows no sign.
void UICtrlChampionsClashGameBanner::ShowLead(int lead) {
  const auto show = [](const ChampionsClashBannerSide& side, int points) {
    side.leadText->SetString((points > 0 ? "+" : "") + core::Utils::GetNumberString(points));
  };
  show(*uiview->sides[0], lead);
  show(*uiview->sides[1], -lead);
}

// ---------------------------------------------------------------- gains

void UICtrlChampionsClashGameBanner::Tick() {
  const double left = Clash().LogicChampionRemainTime();
  uiview->clockText->SetString(ui::TimeOrFinished(left));
  // One entry per tick, so gains that came together appear one after another.
  if (ChampionsClashScoreEntry entry; Clash().Scores().TryDequeueScoreEntry(entry)) ShowEntry(entry);
}

void UICtrlChampionsClashGameBanner::ShowEntry(const ChampionsClashScoreEntry& entry) {
  using enum ChampionsClashScoreEntryType;
  switch (entry.entryType) {
    case OtherSingle:
      // Under a cover the opponent's gain isn't flown, but the bar still takes it in.
      if (m_isCovered) return RefreshProgressBar(true);
      [[fallthrough]];
    case SelfSingle:
      return Fly(AddScore(entry), entry.FinalScore());
    case AccumulateStart:
      // An item left from a gain whose end never came is given back before the new one takes its
      // place.
      if (m_accumulated) m_accumulated->Recycle();
      m_accumulated = AddScore(entry);
      m_accumulatedScore = 0;
      return;
    case Accumulate:
      // The sum grows even without an item. Each part is multiplied by what held when it was
      // queued.
      m_accumulatedScore += entry.FinalScore();
      if (m_accumulated) m_accumulated->SetScore(m_accumulatedScore);
      return;
    case AccumulateEnd:
      // The member is emptied as the item leaves, so that the next start can't recycle it in
      // flight.
      return Fly(std::exchange(m_accumulated, nullptr), entry.FinalScore());
  }
}

UICtrlChampionsClashGameBanner::Item UICtrlChampionsClashGameBanner::AddScore(
    const ChampionsClashScoreEntry& entry) {
  engine::Node* root = uiview->dynamicRoot.Get();
  Item item = ui::GUIManager::Instance().AddUIItem<UIItemChampionsClashScore>(root);
  if (!item) return {};
  const bool isOther = entry.entryType == ChampionsClashScoreEntryType::OtherSingle;
  item->SetScore(entry.baseScore, entry.multiplier);
  // The player's own gain begins where the piece stood, converted from the board to this page. The
  // opponent has no piece here, so his begins at a fixed place.
  item->ShowAt(isOther ? uiview->scoreOtherStart->Position() : level::PageBefore(*root, entry.position));
  return item;
}

void UICtrlChampionsClashGameBanner::Fly(Item item, int score) {
  // With no item to wait for, the bar moves at once.
  if (!item) return RefreshProgressBar(true);
  item->SetScore(score);
  // The banner may be gone when the number arrives, so it is held by a reference that is tested
  // before the bar is moved.
  item->FlyTo(*uiview->scoreTarget, [self = engine::Ref<UICtrlChampionsClashGameBanner>(this)] {
    app::AudiosManager::Instance().PlayOneShot(kArriveAudio);
    VibrateManager::Instance().TriggerVibrate(VibrateScene::ChampionsClashScoreArrive);
    if (self) self->RefreshProgressBar(true);
  });
}

// ---------------------------------------------------------------- decided in a level

void UICtrlChampionsClashGameBanner::ShowWinner(int side) {
  m_isDecided = true;
  VibrateManager::Instance().TriggerVibrate(VibrateScene::ChampionsClashDefeat);
  app::AudiosManager::Instance().PlayOneShot(kBeatenAudio);
  uiview->sides[size_t(side)]->winObj.SetActive(true);
  const auto& loser = m_players[size_t(1 - side)];
  // The loser is drawn again from the player whom his item already holds. Without an item only the
  // winner's mark appears.
  if (loser) loser->SetPlayer(ChampionsClashPlayer(loser->Player()), {.isBroken = true, .isNamed = false});
  if (loser) engine::TweenShakeMove(&loser->GetNode(), {12, 6, 0}, 0.5f);
}

void UICtrlChampionsClashGameBanner::OnRunLost() {
  constexpr float kSeen = 2.5f;
  // m_isDecided isn't cleared on this way, so the bar stays still until the banner has shrunk
  // away.
  ShowWinner(1);
  RegisterTimer(
      kSeen, [this] { engine::TweenScale(&uiview->bannerRoot->GetNode(), 0, 0.25f).SetEase(Ease::InBack); });
}

void UICtrlChampionsClashGameBanner::OnStageWon() {
  constexpr float kBeforeNext = 1.8f;
  ShowWinner(0);
  RegisterTimer(kBeforeNext, [this] {
    VibrateManager::Instance().TriggerVibrate(VibrateScene::ChampionsClashNewOpponent);
    app::AudiosManager::Instance().PlayOneShot(kNextPlayerAudio);
    // Has to come before RefreshProgressBar, which would otherwise return at once. RefreshPlayers
    // also goes first, as it moves m_stage on to the stage whose scores the bar reads.
    m_isDecided = false;
    RefreshPlayers();
    RefreshProgressBar(true);
    if (m_players[1]) engine::TweenScale(&m_players[1]->GetNode(), 1, 0.3f).StartAt(0).SetEase(Ease::OutBack);
  });
}

// ---------------------------------------------------------------- who they are

void UICtrlChampionsClashGameBanner::ShowDetail() {
  const ChampionsClashPair pair = Clash().GetSelfAndOtherPlayer(m_stage);
  // Opens only while the level is ready, the board has finished its moves and there is an opponent
  // to show.
  if (!level::LevelManager::Instance().IsReady() || !board::FSM::Instance().IsFinished() || !pair.other)
    return;
  // Gives back the items of an earlier tap, so a second one doesn't lay new players over the old.
  HideDetail();
  uiview->detail.SetActive(true);
  uiview->detailStageText->SetString(Clash().GetStageName(m_stage));
  for (size_t i = 0; i < m_detailPlayers.size(); ++i) {
    auto* item =
        ui::GUIManager::Instance().AddUIItem<UIItemChampionsClashPlayer>(uiview->detailPlayers[i].Get());
    if (item) item->SetPlayer(i == 0 ? pair.self : pair.other, {.stage = m_stage, .isHighlighted = true});
    m_detailPlayers[i] = item;
  }
  engine::TweenScale(uiview->detail.Get(), 1, 0.25f).StartAt(0.7f).SetEase(Ease::OutBack);
}

void UICtrlChampionsClashGameBanner::HideDetail() {
  uiview->detail.SetActive(false);
  // The member is emptied first and the loop runs over the old list, which lives until the loop
  // ends. A second call finds nothing left to give back.
  for (const auto& player : std::exchange(m_detailPlayers, {})) {
    if (player) player->Recycle();
  }
}

// ---------------------------------------------------------------- guides

// After the first points, once the board rests: what goes off is seen. The bonus of a won level isn't held up.
void UICtrlChampionsClashGameBanner::TryStartGuide() {
  using enum ChampionsClashGuideStep;
  // The note is used up even if the guide isn't needed or another one is running, so the next try
  // waits for new points.
  if (!std::exchange(m_hasScored, false)) return;
  if (!Clash().NeedGuide(GuideGameBanner) || ui::CommonGuideHelper::IsGuiding()) return;
  ui::CommonGuideHelper::StartGuide({.Type = ui::EnGuideType::enChampionsClashGameBanner,
                                     .ResponseArea = uiview->bannerRoot.Get(),
                                     .ContentTxt = config::GameTable::GetStr(kBannerGuide),
                                     .GuideStyle = ui::EnGuideStyle::Disable,
                                     .ComesAtOnce = true,
                                     .FullScreenSkip = true,
                                     .EndAct = [] { Clash().OnFinishGuide(GuideGameBanner); }});
}

// Once: why nothing scores after a lost level.
void UICtrlChampionsClashGameBanner::TryShowStall() {
  constexpr float kReadable = 5;
  // Leaves before anything is marked, so a notice held back by a cover still comes through
  // OnGameUIStateFree.
  if (m_isCovered || !Clash().IsSelfStall() || !Clash().NeedStallToast()) return;
  Clash().OnFinishStallToast();
  uiview->toast.SetActive(true);
  engine::TweenScale(uiview->toast.Get(), 1, 0.3f).StartAt(0).SetEase(Ease::OutBack);
  RegisterTimer(kReadable, [this] { uiview->toast.SetActive(false); });
}

}  // namespace events
