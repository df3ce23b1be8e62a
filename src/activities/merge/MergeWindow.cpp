/*
 * Runs the page of a merging event between the player's taps, the game that holds the state and
 * the board that shows it. A tap asks the game to act; the game answers with steps, the board
 * plays them, and OnStep adds the prizes, sounds and progress that belong to each. The shown
 * progress therefore follows the steps and not the game. Tick watches for a page at rest and then
 * runs the one callback that waits for it. While the final prize is shown, m_isEnding holds back
 * taps on the source, waiting items and the flying key.
 */
#include "activities/merge/MergeWindow.h"

#include "activities/BaseTimeActivityManager.h"
#include "activities/merge/MergeLook.h"
#include "activities/merge/pass/MergePassManager.h"
#include "activities/merge/UICtrlMergeUpgrade.h"
#include "activities/NoneLeft.h"
#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "assets/AssetManager.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "engine/loop/Time.h"
#include "engine/motion/Tween.h"
#include "home/HomepageManager.h"
#include "rewards/flight/SimpleRewardManager.h"
#include "rewards/ui/PrizeBox.h"
#include "rewards/ui/RewardTips.h"
#include "rewards/ui/RewardWindows.h"
#include "ui/core/UIEvents.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/popups/AfterGifts.h"
#include "ui/popups/PlaceIn.h"
#include "ui/popups/UICtrlCommonQuit.h"
#include "ui/popups/UICtrlCommonToast.h"
#include "ui/popups/UICtrlEarnTips.h"

namespace activities {

using config::GameTable::GetStr;
using engine::Ease;
using engine::Node;
using engine::Vec3;

namespace {

constexpr int kFullText = 22711, kEarnTitle = 23111, kEarnText = 23112, kPlay = 10075;
constexpr int kOverText = 24827;
constexpr int kUpgradeText = 23128;  // and one more for each level above the second
constexpr int kTapAudio = 816, kKeyAudio = 814, kUpgradeAudio = 756;
constexpr float kProgressY = 642, kSourceY = -716;    // of their cards
constexpr float kBoardRoom = 1052, kBoardEdge = 58;   // between them; around the board
constexpr float kBoardY = -28, kFrameY = -32;         // of it, and of what it lies in
constexpr float kLower = 44, kHigher = 130;           // below a high board, and how much more room that has
constexpr float kKeyTime = 0.6f, kRewardRise = 1.1f;  // of a cell

// Tweens still running on the node are killed first, so that quick taps don't pile one punch on
// another.
void Bounce(Node& node, float more = 0.14f) {
  engine::KillTweens(&node, true);
  engine::TweenPunchScale(&node, {more, -more, 0}, 0.35f, 6);
}

void GoPlay() { home::HomepageManager::Instance().ClickLevelBtn(); }

}  // namespace

void MergeWindow::RegisterEvent() {
  UIViewMergeWindow& parts = Parts();
  AddUIClickEvent(parts.InfoBtn, [this] { ShowRules(); });
  AddUIClickEvent(parts.SourceBtn, [this] { TapSource(); });
  AddUIClickEvent(parts.FreeItemBtn, [this] { TapWaiting(); });
  AddUIClickEvent(parts.PopDoubleBtn, [this] { SwitchPopDouble(); });
  AddEvent(ui::event::OnCommonGuideClose, ui::On<&MergeWindow::OnGuideClose>(this));
  AddUIClickEvent(parts.FinalRewardBtn, [this] {
    ui::CommonGuideHelper::TryCloseGuideAndGroupNext();
    rewards::ShowBundleTips(Game().Stored().rewardId, Parts().FinalRewardBtn->GetNode());
  });
  AddUIClickEvent(parts.PlayBtn, [this] { LeaveEvent(&GoPlay); });
  // Drops the callback that Tick would otherwise run as soon as the page rests.
  parts.PassIcon->OnTap = [this] { Game().WhenPageIsIdle = {}; };  // he has come by himself
  parts.Progress->OnTap = [this](int step, Node& place) { TapStep(step, place); };
  parts.Board->OnStep = [this](const MergeStep& step) { OnStep(step); };
  parts.Board->IsAllowed = [this](int from, int to) { return IsAllowed(from, to); };
  parts.Board->BeforeOpening = [this](int region) { return FlyKey(region); };
  parts.Board->OnDroppedOutside = [this](int cell, Vec3 at) { OnDroppedOutside(cell, at); };
  parts.Board->OnNothingToMerge = [this] { PointOnwards(); };
  parts.Board->Source = &parts.SourceBtn->GetNode();
  // With a basket, Refresh keeps FreeItemBtn hidden, so the source button has to stand for what
  // waits.
  parts.Board->WaitingButton = &(Game().HasBasket() ? parts.SourceBtn : parts.FreeItemBtn)->GetNode();
}

void MergeWindow::OnShow() {
  Game().IsPageOpen = true;
  MergeLook::Show(View()->GetNode(), Game().GetThemeId());
  m_isGuidedTo = Game().NeedGuide(MergeGame::kIconGuide);
  m_isEnding = false;
  m_step = 0;
  m_guided = {-1, -1};
  // ShowProgress and ShowMood below read this, so it is set before them; from here on only a
  // Reached step changes it.
  m_shownProgress = Game().GetCurProgress();
  ShowClock(std::max(0.0, Game().Event().RemainTime()));
  RemoveCanvas();  // it comes in with the page
  Parts().Progress->ShowProgress(Game(), m_shownProgress, false);
  ShowMood();
  Parts().FlyingKey.SetActive(false);
  Parts().Board->Build(Game());
  // Reads the size of the board, so it has to follow Build.
  FitScreen();
  Parts().BubbleBar->Begin(Game(), *Parts().Board);
  Parts().PassIcon->Show();
  Refresh();
  const size_t theme = size_t(Game().GetThemeId());
  // Themes count from 1; one beyond the list leaves the music as it is.
  if (theme <= Game().Merging.Music.size())
    app::AudiosManager::Instance().PlayMusic(Game().Merging.Music[theme - 1]);
}

// On a high screen its parts stand further apart, and a high board is larger.
void MergeWindow::FitScreen() {
  constexpr float kDrawnFor = 1920, kShare = 0.22f;
  // A screen 2340 high is 420 higher than drawn for, which gives 92.4: the progress moves up from
  // 642 to 734.4, the source down from -716 to -808.4, and by 44 more under a high board.
  const float more =
      std::max(engine::RectTransform::Of(View()->GetNode())->Size().y - kDrawnFor, 0.0f) * kShare;
  const engine::Vec2 size = engine::RectTransform::Of(Parts().Board->GetNode())->Size();
  const bool isHigh = size.y > size.x;
  const float lower = isHigh ? kLower : 0;
  // Sets y outright and keeps x, so FitScreen can run again when a map opens without the parts
  // drifting.
  const auto shift = [](engine::Node& node, float y) {
    engine::RectTransform& place = engine::RectTransform::Ensure(node);
    place.SetAnchoredPosition({place.GetAnchoredPosition().x, y});
  };
  shift(Parts().Progress->GetNode(), kProgressY + more);
  for (engine::Node* node :
       {Parts().Bakehouse.Get(), &Parts().BubbleBar->GetNode(), &Parts().FreeItemBtn->GetNode(),
        &Parts().PlayBtn->GetNode(), Parts().TrashRoot.Get()})
    if (node) shift(*node, kSourceY - more - lower);
  shift(Parts().Board->GetNode(), kBoardY - lower);
  shift(Parts().Counter->GetNode(), kFrameY - lower);

  Parts().Counter->SetSize(size + engine::Vec2{kBoardEdge, kBoardEdge});
  const float room = kBoardRoom - kBoardEdge;
  // The tighter side decides. A board of 980 by 1260 on a screen 1920 high gets the lesser of 994
  // / 980 and 1124 / 1260, about 0.89; on one 2340 high the width decides, with about 1.01. The
  // frame takes the same scale, so its edge grows and shrinks with the board.
  const float scale = std::min(room / size.x, (room + 2 * more + (isHigh ? kHigher : 0)) / size.y);
  for (engine::Node* node : {&Parts().Counter->GetNode(), &Parts().Board->GetNode()})
    node->SetLocalScale(scale);
}

void MergeWindow::OnOpenAnimationEnd() {
  ReportShow();
  TryStartGuide();
}

// The first match wins: a page that popped up counts as that even when a guide was due.
void MergeWindow::ReportShow() const {
  const BaseTimeActivityManager& event = Game().Event();
  const char* from = AutoPopId() == int(event.Def.LastPagePop)  ? "finish"
                     : AutoPopId() == int(event.Def.Page.PopId) ? "pop"
                     : m_isGuidedTo                             ? "guide"
                                                                : "icon";
  Game().Report("Show",
                {{"page_from", from}, {"activity_id", std::to_string(event.Schedule().GetTimeCtrlId())}});
  Game().TellTests("show");
}

void MergeWindow::OnEnd() {
  Game().IsPageOpen = false;
  if (!Game().Merging.Music.empty()) app::AudiosManager::Instance().PlayMusic();
  // The page can end without a view or a board.
  if (View() && Parts().Board) Parts().Board->Stop();
}

// The last step ends the event, and with it what won levels have brought since, and what the pass could still have.
void MergeWindow::LeaveEvent(std::function<void()> next) {
  // There are three ways out. A settling or unfinished event just closes the page, and a finished
  // one also calls LeavePage, after a question if something would be lost. Where the event is
  // settling or finished, what comes next waits for the gifts.
  const bool isSettling = Game().Event().IsSettling();
  if (next && (isSettling || Game().IsAllFinished()))
    next = [onwards = std::move(next)] { ui::AfterGifts(onwards); };
  if (isSettling || !Game().IsAllFinished()) return LeaveFor(std::move(next));
  // The question can outlast the page, so it holds a Ref and looks again before it acts.
  const auto leave = [page = engine::Ref(this), next = std::move(next)] {
    if (!page) return;
    page->LeaveFor([&game = page->Game(), next] {
      game.LeavePage();
      if (next) next();
    });
  };
  // A guide on this page blocks leaving a finished event.
  if (ui::CommonGuideHelper::IsOn(*View())) return;
  // Pass rows come before source items in the question: with 3 rows and 12 items it shows the pass
  // icon and 3.
  const int rows = Game().GetPassRowsLeft(), left = Game().GetResourceItemNum();
  if (rows + left < 1) {
    ui::UICtrlCommonToast::OpenUI(GetStr(kOverText));
    return leave();
  }
  ui::UICtrlCommonQuit::OpenUI({.DescStrId = MergeGame::kLeaveText,
                                .CostImgStr = rows > 0 ? "ui_icon_merge_pass" : Game().GetSourceIcon(),
                                .RemainNum = std::to_string(rows > 0 ? rows : left),
                                .YesAction = leave});
}

bool MergeWindow::AndroidBackPressed() {
  // An open bubble bar takes the key first; the page gets it only when Leave had nothing to do.
  return Parts().BubbleBar->Leave() || EventWindow::AndroidBackPressed();
}

// Once nothing moves: who waited for that, and what may be explained now.
void MergeWindow::Tick() {
  const bool isIdle = !IsOpening() && !IsClosing && !m_isEnding && !Parts().Board->IsBusy() &&
                      !Parts().Board->IsHolding() && !ui::CommonGuideHelper::IsGuiding();
  constexpr float kPause = 0.5f;  // for a look at what has just opened
  Parts().Board->CanHint = isIdle;
  // Any movement, window change or guide starts the count again from 0.
  m_idle = isIdle ? m_idle + engine::Time::Delta() : 0;
  // The callback is taken out before it runs, so it runs once and may itself leave a new one.
  // While IsPassPopStateValid is false it stays and waits.
  if (m_idle >= kPause && Game().WhenPageIsIdle && Game().IsPassPopStateValid && ui::IsInFront(*View()))
    std::exchange(Game().WhenPageIsIdle, {})();
}

void MergeWindow::Refresh() {
  UIViewMergeWindow& parts = Parts();
  MergeGame& game = Game();
  parts.SourceCount->SetString(std::to_string(game.GetResourceItemNum()));
  // At level 2 the first two are lit.
  for (size_t i = 0; i < parts.Sources.size(); ++i)
    parts.Sources[i]->GetNode().SetActive(int(i) < game.GetResourceZoneLevel());
  // FreeItemBtn and PlayBtn take turns: one shows while items wait, the other when none do or a
  // basket holds them.
  const int waiting = game.HasBasket() ? 0 : game.GetFreeNum();
  parts.FreeItemBtn->GetNode().SetActive(waiting > 0);
  parts.PlayBtn->GetNode().SetActive(waiting == 0);
  parts.FreeItemCount->SetString(std::to_string(waiting));
  parts.FreeItemIcon->sprite = assets::AssetManager::LoadSprite(game.GetItemIcon(game.GetFreeItem()));
  // Has to come before the flag is read below, so that the button appears in this same refresh.
  if (game.IsPopDoubleNew() && game.IsFinishedNewGuide()) {
    game.SetPopDoubleFlag(1);
    m_isDoubleNew = true;
  }
  const int times = game.GetEffectivePopDoubleFlag();
  parts.PopDoubleBtn->GetNode().SetActive(times > 0);
  parts.PopDoubleText->SetString("x" + std::to_string(std::max(times, 1)));
  // Stuck means no free cell, no pair to merge and nothing to take. Only then can items be thrown
  // away.
  const bool isStuck =
      !game.HasRoom() && !game.FindPair() &&
      std::ranges::none_of(game.Cells(), [&](const MergeCell& cell) { return game.IsTakeable(cell); });
  parts.TrashRoot.SetActive(isStuck);
  // Overrides what was set above, so it must stay after it.
  if (isStuck) parts.PlayBtn->GetNode().SetActive(false);
}

// ---------------------------------------------------------------- what the player does

void MergeWindow::TapSource() {
  // During a step of the guide, a tap on the source is asked for as a move from -1 to -1.
  if (m_isEnding || Parts().Board->IsHolding() || (m_step > 0 && !IsAllowed(-1, -1))) return;
  ui::CommonGuideHelper::TryCloseGuideAndGroupNext();
  Bounce(Parts().SourceBtn->GetNode());
  // No steps means nothing came out. If the player could have paid, the board is full; otherwise
  // he has too little to spend.
  MergeSteps steps = Game().TapSource();
  if (!steps.empty()) {
    app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::Click);
    Parts().Board->Play(std::move(steps));
    CheerFigure();
  } else if (Game().CanPay()) {
    TellItIsFull();
  } else {
    TellHowToEarn();
  }
  Refresh();
}

// A bubble is what can be spared first.
void MergeWindow::TellItIsFull() {
  ui::UICtrlCommonToast::OpenUI(GetStr(kFullText));
  const std::vector<MergeCell> cells = Game().Cells();
  // Cells are copied into a local list first, since the found iterator must not outlive them.
  const auto bubble = std::ranges::find_if(cells, &MergeCell::IsBubble);
  if (bubble != cells.end()) Parts().BubbleBar->Offer(bubble->index);
}

void MergeWindow::TapWaiting() {
  if (m_isEnding || Parts().Board->IsBusy()) return;
  ui::CommonGuideHelper::TryCloseGuideAndGroupNext();
  app::AudiosManager::Instance().PlayOneShot(kTapAudio);
  Bounce(Parts().FreeItemBtn->GetNode());
  // The board takes its Source from the waiting button while it is given these steps. It must be
  // put back afterwards, because RegisterEvent sets it only once and later items would start from
  // the wrong button.
  const engine::Ref<Node> source =
      std::exchange(Parts().Board->Source, engine::Ref(&Parts().FreeItemBtn->GetNode()));
  MergeSteps steps = Game().PlaceFreeItem();
  if (steps.empty()) TellItIsFull();
  Parts().Board->Play(std::move(steps));
  Parts().Board->Source = source;
  Refresh();
}

// What it brings: a prize, or the key to more of the board.
void MergeWindow::TapStep(int step, Node& place) {
  // The last step brings the event's final bundle instead of one of its own.
  const int bundle = step == Game().GetMaxProgress() ? Game().Stored().rewardId.Get() : Game().PrizeOf(step);
  if (bundle > 0) return rewards::ShowBundleTips(bundle, place);
  if (Game().IsMarked(step)) Bounce(place);
}

// Where there is something to come from.
void MergeWindow::PointOnwards() {
  // Without room neither the source nor waiting items help, so PlayBtn is next. On a stuck board
  // that is hidden, and nothing bounces.
  const bool hasRoom = Game().HasRoom();
  const auto& next = hasRoom && Game().CanPay()           ? Parts().SourceBtn
                     : hasRoom && Game().GetFreeNum() > 0 ? Parts().FreeItemBtn
                                                          : Parts().PlayBtn;
  if (next->GetNode().IsActive()) Bounce(next->GetNode(), 0.08f);
}

void MergeWindow::SwitchPopDouble() {
  constexpr int kNotYetText = 23324;
  // 0 means it can't be switched yet; the text tells how many are needed.
  if (Game().SwitchPopDouble() == 0) {
    const std::string needed = std::to_string(Game().PopDoubleConfig().Open_x2_num);
    ui::UICtrlCommonToast::OpenUI(engine::FormatText(GetStr(kNotYetText), needed));
  }
  Bounce(Parts().PopDoubleBtn->GetNode());
  Refresh();
}

void MergeWindow::TellHowToEarn() {
  if (Game().IsWaitingSettleOrFinished()) return TellThatWasTheLast();
  // Keeps Tick from running the waiting callback over this window; onClose must set it back, or
  // that callback would stay waiting.
  Game().IsPassPopStateValid = false;
  ui::UICtrlEarnTips::OpenUI({.title = GetStr(kEarnTitle),
                              .desc = GetStr(kEarnText),
                              .btnText = GetStr(kPlay),
                              .iconPath = Game().GetSourceIcon(),
                              .iconScale = 1.3f,
                              .onGo =
                                  [page = engine::Ref(this)] {
                                    if (page) page->LeaveFor(&GoPlay);
                                  },
                              .onClose = [this] { Game().IsPassPopStateValid = true; }});
}

// When the board is full and nothing on it helps.
void MergeWindow::OnDroppedOutside(int cell, Vec3 at) {
  // Refresh shows the trash only on a stuck board, so at other times a drop outside deletes
  // nothing.
  if (!Parts().TrashRoot || !Parts().TrashRoot->IsActive()) return;
  const auto* place = engine::RectTransform::Of(*Parts().TrashRoot);
  // Compared in the trash's own space, so its position and scale don't matter.
  const auto local = place ? place->ToLocal({at.x, at.y}) : std::nullopt;
  if (!local || !place->LocalRect().Contains(*local)) return;
  Parts().Board->Play(Game().Delete(cell));
  Game().Report("Delete");
  Refresh();
}

// ---------------------------------------------------------------- what is shown of it

void MergeWindow::OnStep(const MergeStep& step) {
  switch (step.kind) {
    case MergeStep::Reached:
      // Set before CheerFigure, whose mood depends on it.
      m_shownProgress = step.count;
      Parts().Progress->ShowProgress(Game(), step.count, true);
      CheerFigure();
      if (const Node* place = step.rewards.empty() ? nullptr : Parts().Progress->PlaceOfStep(step.count))
        ShowBox(step.rewards, place->Position());
      break;
    case MergeStep::Taken:
      ShowTaken(step);
      break;
    case MergeStep::MapOpened:
      Parts().Progress->ShowProgress(Game(), m_shownProgress, false);
      FitScreen();  // it may be larger
      break;
    case MergeStep::Upgraded:
      app::AudiosManager::Instance().PlayOneShot(kUpgradeAudio);
      ShowUpgrade(step.count);
      break;
    case MergeStep::Finished:
      // Holds until the callback below clears it; only then does the pass hear of the claimed
      // prize, and a key waiting in FlyKey may fly.
      m_isEnding = true;
      ShowFinalPrize(step.rewards, [page = engine::Ref(this)] {
        if (!page) return;
        page->m_isEnding = false;
        MergePassManager::Instance().OnMergeFinalRewardClaimed(page->Game());
      });
      break;
    default:
      break;
  }
  Refresh();
  // Mere moves don't advance the guide; other steps get half a second to be seen.
  if (step.kind != MergeStep::Moved) RegisterTimer(0.5f, [this] { TryStartGuide(); });
}

// With HappyFrom at 6 and a last step of 12, progress 5 is busy, 6 to 11 happy and 12 final.
void MergeWindow::ShowMood() {
  const char* mood = m_shownProgress < Game().Merging.HappyFrom  ? "busy"
                     : m_shownProgress < Game().GetMaxProgress() ? "happy"
                                                                 : "final";
  Parts().Mood->sprite = assets::AssetManager::LoadSprite(std::string("ui_merge_mood_") + mood);
}

void MergeWindow::CheerFigure() {
  ShowMood();
  Bounce(Parts().Figure->GetNode(), 0.1f);
}

// It joins the others once the player has seen it.
void MergeWindow::ShowUpgrade(int level) {
  // Level 3 is the third source, index 2. It is scaled to nothing here because the Refresh that
  // follows in OnStep makes it active, and join then lets it grow.
  const size_t newest = size_t(std::clamp(level, 1, int(Parts().Sources.size()))) - 1;
  Node& source = Parts().Sources[newest]->GetNode();
  source.SetLocalScale(0);
  const auto join = [page = engine::Ref(this), newest] {
    if (!page) return;
    Node& joined = page->Parts().Sources[newest]->GetNode();
    engine::TweenScale(&joined, 1, 0.5f).SetEase(Ease::OutBack);
    page->Parts().Board->PlayEffect("MergeBlockMergeEffect", joined.Position());
    page->TryStartGuide();
  };
  const MergeUpgradeData data{*Parts().Sources[newest]->sprite,
                              GuideText(kUpgradeText + std::clamp(level - 2, 0, 2))};
  // If the window doesn't open, join runs at once; without it the source would stay at scale 0.
  if (!UICtrlMergeUpgrade::OpenUI(data, join)) join();
}

// A box shows what was in it in a window; all else rises over its cell. The player has it already.
void MergeWindow::ShowTaken(const MergeStep& step) {
  const MergeItem* item = Game().ItemOf(step.item);
  if (step.rewards.empty() || !item) return;
  const Vec3 at = Parts().Board->WorldOf(step.cell);
  if (item->Kind() == MergeBlockType::RewardBox) {
    const auto& boxes = Game().Merging.Boxes;
    // Level 1 takes the first look, and levels beyond the list take the last: level 5 of three
    // looks gets the third.
    return ShowBox(step.rewards, at, boxes[std::min(size_t(item->Level), boxes.size()) - 1]);
  }
  rewards::SimpleRewardGroup shown;
  const float cell = Parts().Board->CellSize();
  for (size_t i = 0; i < step.rewards.size(); ++i) {
    rewards::SimpleReward reward{step.rewards[i]};
    // Centres the row over the cell: with cells of 140, three rewards stand at -140, 0 and 140,
    // two at -70 and 70, all 154 higher.
    reward.position =
        at + Vec3{(float(i) - float(step.rewards.size() - 1) / 2) * cell, kRewardRise * cell, 0};
    shown.items.push_back(std::move(reward));
  }
  rewards::SimpleRewardManager::Instance().PlayRewardEff(std::move(shown));
}

void MergeWindow::ShowBox(const rewards::RewardList& prize, Vec3 at, const std::string& look) {
  rewards::UICtrlCommonGiftBoxReward::OpenUI(
      {.RewardDataList = prize,
       .BoxPos = at,
       .BoxLook = look.empty() ? "" : rewards::PrizeBox::PicturesOf(look)});
}

// From the step that was reached to the badge of its region, once the player looks at the board again.
engine::Task<> MergeWindow::FlyKey(int region) {
  const engine::CancelToken shown = Alive();
  // The last region can be reached together with the final prize, whose window would hide the
  // flight.
  co_await engine::Until([this] { return !m_isEnding; }, shown);
  Node* badge = Parts().Board->Badge();
  Node* step = Parts().Progress->PlaceOfStep(Game().StepOpening(region));
  // With no key, badge or step to fly between, the task ends at once and the opening isn't held
  // up.
  if (!Parts().FlyingKey || !badge || !step) co_return;
  Node& key = *Parts().FlyingKey;
  const Vec3 start = step->Position(), end = badge->Position();
  key.SetActive(true);
  key.SetPosition(start);
  key.SetLocalScale(0.4f);
  app::AudiosManager::Instance().PlayOneShot(kKeyAudio);
  // Not awaited: the key grows during the first half of its flight.
  engine::TweenScale(&key, 1.3f, kKeyTime * 0.5f).SetEase(Ease::OutBack);
  // The bend lies 70% of the way across but only halfway in height: from (0, 600) to (200, 100) it
  // passes (140, 350).
  const std::vector<Vec3> way{{start.x * 0.3f + end.x * 0.7f, (start.y + end.y) / 2, 0}, end};
  co_await engine::TweenPathWorld(&key, way, kKeyTime).SetEase(Ease::InOutSine);
  // The page may have gone during the flight, and its parts must not be touched then.
  if (shown.IsCancelled()) co_return;
  key.SetActive(false);
  Parts().Board->PlayEffect("MergeBlockMergeEffect", end);
}

}  // namespace activities
