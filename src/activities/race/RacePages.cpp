/*
 * Draws a race for the player and passes his clicks on to its RaceHost. The pages, the rows, the
 * banner and the icon take a fresh RaceProgress whenever they draw or decide, so the host stays
 * the one source of step, stage and standings. What they keep themselves serves motion: the rows
 * shown last, a running glide, the places of the cards. PlaceOnTable and PlaceOnBanner live in the
 * host, so a climb seen on one of them can still be shown on the other. Both climbs are set up
 * before the window has opened and start once its opening animation ends.
 */
#include "activities/race/RacePages.h"

#include "activities/LeavesWithItsEvent.h"
#include "app/device/AudiosManager.h"
#include "assets/AssetManager.h"
#include "config/GameTable.h"
#include "core/utils/GameState.h"
#include "core/utils/Texts.h"
#include "engine/base/Format.h"
#include "engine/loop/Time.h"
#include "home/HomepageManager.h"
#include "level/windows/before/UICtrlMenuPlay.h"
#include "net/ServerTime.h"
#include "player/User.h"
#include "player/UserEvents.h"
#include "rewards/ui/RewardTips.h"
#include "ui/core/GUIManager.h"
#include "ui/popups/AfterGifts.h"
#include "ui/popups/UICtrlCommonTips.h"
#include "ui/popups/UICtrlCommonToast.h"
#include "ui/widgets/lists/GUIInfiniteScrollViewCompanions.h"
#include "ui/widgets/progress/CommonActivityClock.h"

namespace activities {

using config::GameTable::GetStr;
using home::UIItemCommonHead;
using ui::EArrowDirection;

namespace {

constexpr int kJoin = 913902, kPlay = 10075, kClaim = 10043, kContinue = 10065;
constexpr int kPlaceText = 914709;
constexpr int kSoCloseText = 914701, kOthersWereFasterText = 914703;
constexpr char kFromLevelCard[] = "banner_click";

// Nodes stand for stages from 1, so node 0 belongs to stage 1. A stage beyond the last node hides
// them all.
void ShowOnly(const ui::Parts<engine::Node>& nodes, int stage) {
  for (size_t i = 0; i < nodes.size(); ++i) nodes[i]->SetActive(int(i) + 1 == stage);
}

void ShowTips(const PlacePrize& prize, const ui::Part<ui::GUIButton>& button) {
  rewards::ShowBundleTips(prize.bundle, button->GetNode(), EArrowDirection::Down);
}

}  // namespace

void ShowRacer(const RaceStanding& racer, engine::Node& headRoot, home::UIItemName& name,
               engine::Ref<UIItemCommonHead>& head) {
  // The caller keeps the head, so it is built once and filled anew for whichever racer comes next.
  // It may still be null after this, hence the checks below.
  if (!head) head = UIItemCommonHead::OpenUI(&headRoot);
  if (head && !head->SetIsSelf(racer.isSelf)) head->SetupPlayerHead(racer.who);
  if (head) head->SetBtnActiveState(false);
  name.SetStyleId(racer.who.name_style_id).SetName(racer.who.user_name);
}

// ---------------------------------------------------------------- prizes

void ShowBox(engine::Node& picture, const PlacePrize& prize) {
  picture.Get<engine::Image>()->sprite = assets::AssetManager::LoadSprite(prize.box);
}

void RaceWindow::RegisterBoxes(const ui::Parts<RaceBox>& boxes) {
  for (size_t i = 0; i < boxes.size(); ++i) {
    AddUIClickEvent(boxes[i]->BoxBtn, [this, i, button = boxes[i]->BoxBtn.Get()] {
      // Read at the click and not at registration, as the prizes may have changed by then. There
      // may also be fewer prizes than boxes, so a box beyond them does nothing.
      const std::vector<int> prizes = Race().Progress().prizes;
      if (i < prizes.size()) rewards::ShowBundleTips(prizes[i], button->GetNode(), EArrowDirection::Down);
    });
  }
}

// At stage 2 the first box is marked as won and loses its number, the second is chosen and the
// third comes later. A box whose stage has no prize is hidden altogether.
void RaceWindow::ShowBoxes(const ui::Parts<RaceBox>& boxes, const RaceProgress& progress) {
  for (size_t i = 0; i < boxes.size(); ++i) {
    const int stage = int(i) + 1;
    boxes[i]->Root()->SetActive(i < progress.prizes.size() && progress.prizes[i] > 0);
    boxes[i]->Won.SetActive(stage < progress.stage);
    boxes[i]->Chosen.SetActive(stage == progress.stage);
    boxes[i]->Next.SetActive(stage == progress.stage);
    boxes[i]->Later.SetActive(stage > progress.stage);
    boxes[i]->Number->SetString(stage < progress.stage ? "" : std::to_string(stage));
  }
}

// ---------------------------------------------------------------- all pages

void RacePage::RegisterEvent() {
  AddUIClickEvent(Parts().PlayBtn, [this] { OnPlay(); });
  // A new score or step and a fresh server time lead to the same handler, since either can change
  // what the page has to show.
  AddEvent(event::OnRaceChanged, engine::On<&RacePage::OnRaceChanged>(this));
  AddEvent(player::event::OnAppTimeUpdateSuccess, engine::On<&RacePage::OnRaceChanged>(this));
}

void RacePage::OnShow() {
  constexpr float kIsThere = 0.6f;
  Refresh(Race().Progress());
  Race().OnPageSeen(CameFrom());
  RegisterTimer(kIsThere, [this] { SayWhenDecided(); });
}

// Offline one whose time is up has no winner yet.
void RacePage::SayWhenDecided() {
  constexpr int kOnceOnlineText = 914712;
  const RaceProgress progress = Race().Progress();
  const bool isOffline = !player::User::Instance().AppTimeIsValid || !core::Utils::IsNetworkState();
  // Only a running race without time left, on a phone that is offline or doesn't know the server's
  // time, gets past this line.
  if (!isOffline || progress.step != RaceStep::Running || progress.remainTime > 0) return;
  // While the server's time is still on its way, this asks again each second instead of showing
  // the tip too early. The timer runs the whole check anew, so a race decided meanwhile ends it.
  if (net::ServerTime::IsAwaited()) return RegisterTimer(1, [this] { SayWhenDecided(); });
  ui::UICtrlCommonTips::ShowDescriptionTips(kOnceOnlineText, engine::RectTransform::Of(*Parts().Clock));
}

void RacePage::Refresh(const RaceProgress& progress) {
  const bool isDecided = progress.step == RaceStep::Decided;
  // The button says "claim" only for a decided race with a prize. Otherwise a race that is decided
  // or too late offers to continue, and one still open offers to play.
  const int onwards = isDecided || IsTooLate(progress) ? kContinue : kPlay;
  ShowOnly(Parts().ListBg, progress.stage);
  // The texts of the stages have consecutive ids, beginning with that of stage 1.
  Parts().StageName->SetString(GetStr(int(Parts().StageTextId) + progress.stage - 1));
  Parts().BtnDesc->SetString(GetStr(isDecided && Race().HasPrize() ? kClaim : onwards));
  Parts().Clock.SetActive(!isDecided);
  if (isDecided) return;
  constexpr double kAtOnce = 0.01;
  // Keeps the clock's time above 0 even when the race is over or its time is still the default of
  // -1.
  const double remain = std::max(progress.remainTime, kAtOnce);
  const auto hasBegun = [this] { return Race().Progress().step != RaceStep::Waiting; };  // it goes on
  // A page that has its clock already only gets the new time; the handler for its end is not set
  // again.
  if (m_clock) return RefreshCommonClock(remain);
  const auto onEnd = [this, leave = LeavesWithItsEvent(*this, hasBegun)] {
    // Speaks up before `leave`, which decides by `hasBegun` at that moment and not by the step at
    // the time of this refresh.
    SayWhenDecided();
    leave();
  };
  InitCommonClock(Parts().Clock.Get(), remain, "CommonActivityClock",
                  progress.remainTime > 0 ? onEnd : std::function<void()>());  // or it came to show the end
}

void RacePage::OnPlay() {
  RaceHost& race = Race();
  if (IsTooLate(race.Progress())) return Answer([] {});
  switch (race.Progress().step) {
    case RaceStep::Waiting:
      // The callback holds the race and the way here but not the page, so it doesn't depend on the
      // page still being there. If Start returns false, the page gets no answer and stays open for
      // another try.
      if (race.Start([&race, from = CameFrom()] { race.Open(from); }, CameFrom())) Answer([] {});
      return;
    case RaceStep::Running:
      if (IsFromLevelCard()) return Answer({});
      return Answer([] { home::HomepageManager::Instance().ClickLevelBtn(); });
    case RaceStep::Decided:
      return Answer([&race] { race.TakeResult(true); });
  }
}

void RacePage::OnClickClose() {
  // The step isn't checked here, so the host is told of a closed page before and during a race as
  // well, and has to cope with that.
  Answer([this] { Race().TakeResult(false); });
}

// Compared as text, so an equal string at another address counts, too.
bool RacePage::IsFromLevelCard() const { return CameFrom() == std::string_view(kFromLevelCard); }

// ---------------------------------------------------------------- before a race

void RaceStart::RegisterEvent() {
  RacePage::RegisterEvent();
  RegisterBoxes(Parts().Boxes);
}

void RaceStart::Refresh(const RaceProgress& progress) {
  RacePage::Refresh(progress);
  ShowBoxes(Parts().Boxes, progress);
  // Like the stage names, the descriptions have one id after the other, but a race that is too
  // late has a single text for all stages.
  Parts().Desc->SetString(
      GetStr(IsTooLate(progress) ? kIsOverText : int(Parts().DescTextId) + progress.stage - 1));
}

// ---------------------------------------------------------------- who stands where

void RaceTable::RegisterEvent() {
  RacePage::RegisterEvent();
  AddUIClickEvent(Parts().BtnInfo, [this] { OpenRules(); });
  AddUIClickEvent(Parts().BtnFinalBox, [this] {  // the first prize; in the end his own
    const RaceProgress progress = Race().Progress();
    const int place = progress.step == RaceStep::Decided ? progress.place : 1;
    ShowTips(Race().PrizeOf(place), Parts().BtnFinalBox);
  });
}

void RaceTable::InitCtrl() {
  ui::GUIInfiniteScrollView& list = *Parts().Slider;
  // The number of rows is fixed here from the standings of this moment; later updates only refresh
  // the rows that exist.
  list.Init(int(Race().Progress().rows.size()), [this](engine::Node* root) { return AddRow(root); });
  list.UseStaticOptimize = false;  // the row before may be gliding
  list.ItemAnim->InitWithDefaultItemAnim();
  using Climb = ui::GUIRankAnimBehaviour;
  // The cells must be RaceRows: a dynamic_cast to a reference throws for anything else.
  list.RankAnim->Init([](Climb::Cell& row) { return dynamic_cast<RaceRow&>(row).Play(Climb::UpAnim); },
                      [](Climb::Cell& row) { return dynamic_cast<RaceRow&>(row).Play(Climb::DownAnim); });
}

// Whoever has climbed since the last time sees himself pass the others.
void RaceTable::OnShow() {
  // With nothing remembered, the refresh that follows finds no former places, so the rows appear
  // where they belong instead of gliding there.
  m_rows.clear();
  RacePage::OnShow();
  ui::GUIInfiniteScrollView& list = *Parts().Slider;
  // The old place is replaced at once, so the same climb isn't shown twice. From 4 to 2 the list
  // is asked to go from index 3 to index 1. An old place of 0 means none was shown and can't be
  // above the new one, so the first visit has no climb.
  const int to = Race().Progress().place, from = std::exchange(Race().PlaceOnTable, to);
  m_isClimbing =
      to > 0 && to < from && list.RankAnim->PrepareSwitch(from - 1, to - 1, [this] { m_isClimbing = false; });
  // The jump to the top and the entry of the rows would disturb the prepared climb.
  if (m_isClimbing) return;
  constexpr float kBetweenRows = 0.035f;
  list.JumpToIndex(0);
  list.ItemAnim->PlayItemAnim(kBetweenRows);
}

void RaceTable::OnOpenAnimationEnd() {
  // Starts what OnShow has prepared. Until the callback given there clears m_isClimbing,
  // ShowStandings leaves the rows alone.
  if (m_isClimbing) Parts().Slider->RankAnim->Switch();
}

void RaceTable::Tick() {
  constexpr float kScoresEvery = 1;
  // Collects the length of the frames and looks at the standings about once a second, so that
  // gains of the rivals appear even without an event.
  if ((m_scoreTimer += engine::Time::StepLength()) < kScoresEvery) return;
  m_scoreTimer = 0;
  ShowStandings(Race().Progress().rows);
}

// Whoever has passed others glides to his new place.
void RaceTable::ShowStandings(const std::vector<RaceStanding>& rows) {
  const auto isSame = [](const RaceStanding& a, const RaceStanding& b) {
    return a.racer == b.racer && a.score == b.score;
  };
  // Rows count as the same by racer and score alone; a changed name by itself refreshes nothing.
  // During a climb m_rows stays as it was, so the next call afterwards still finds the difference.
  if (m_isClimbing || std::ranges::equal(rows, m_rows, isSame)) return;
  const std::vector<RaceStanding> before = std::exchange(m_rows, rows);
  ui::GUIInfiniteScrollView& list = *Parts().Slider;
  for (ui::IInfiniteScrollViewItem* row : list.Items()) {
    // The cast turns a negative index into a huge one, so this skips unused cells as well as those
    // past the end.
    if (size_t(row->Index) >= rows.size()) continue;
    row->Refresh(row->Index);
    // Looks up where this racer stood before. One who moved from index 3 to 1 glides from the
    // position of 3 to that of 1, while a newcomer or one who kept his place doesn't move.
    const auto former = std::ranges::find(before, rows[size_t(row->Index)].racer, &RaceStanding::racer);
    const int place = int(former - before.begin());
    if (former == before.end() || place == row->Index) continue;
    dynamic_cast<RaceRow&>(*row).Glide(list.Index2Pos(place), list.Index2Pos(row->Index));
  }
  // The player's own row is also shown at the bottom of the list and isn't reached by the loop
  // above.
  const auto own = std::ranges::find(rows, true, &RaceStanding::isSelf);
  if (own != rows.end()) list.RefreshBottomCell(int(own - rows.begin()));
}

void RaceTable::Refresh(const RaceProgress& progress) {
  RacePage::Refresh(progress);
  const bool isDecided = progress.step == RaceStep::Decided, hasPrize = Race().HasPrize();
  Parts().InGameView.SetActive(!isDecided);
  Parts().EndView.SetActive(isDecided);
  ShowBox(Parts().BtnFinalBox->GetNode(), Race().PrizeOf(1));
  // Before the first race the place is 0, which is no place to ask a prize for, so it is raised to
  // 1.
  ShowBox(Parts().WonBox->GetNode(), Race().PrizeOf(std::max(1, progress.place)));
  Parts().FinalRewardBox.SetActive(hasPrize);
  Parts().NoneRewardObj.SetActive(!hasPrize);
  if (auto* text = Parts().NoneRewardObj->Get<ui::SimpleTextMeshPro>())
    text->SetString(progress.place == 2 ? kSoCloseText : kOthersWereFasterText);
  Parts().RankNum->SetString(engine::Format("#{}", progress.place));
  ShowStandings(progress.rows);
  // Refresh runs at each change, but the sound of the result comes once. The flag is only touched
  // when the race is decided, so refreshes during the race don't use it up.
  if (isDecided && !std::exchange(m_isResultShown, true))
    app::AudiosManager::Instance().PlayOneShot(int(hasPrize ? Parts().WonAudio : Parts().LostAudio));
}

// ---------------------------------------------------------------- a row of it

void RaceRow::RegisterEvent() {
  AddUIClickEvent(Parts().BgBtn, [this] { LeadsToItsEntry(); });
  AddUIClickEvent(Parts().Reward_Box_btn,
                  [this] { ShowTips(Race().PrizeOf(Index + 1), Parts().Reward_Box_btn); });
}

void RaceRow::Glide(float from, float to) {
  constexpr float kSeconds = 0.4f;
  // Puts the row back at its old position before the tween starts, as the refresh may already have
  // placed it at the new one.
  Rect()->SetAnchoredPosition({0, from});
  m_glide = engine::TweenAnchored(&Rect()->GetNode(), {0, to}, kSeconds).SetEase(engine::Ease::InOutQuad);
}

// Whoever scrolls meanwhile may need it elsewhere in the list.
void RaceRow::OnRefresh() {
  m_glide.Kill(true);
  const RaceProgress progress = Race().Progress();
  // The standings may be shorter than the list was at its start; such a row keeps what it shows.
  if (size_t(Index) >= progress.rows.size()) return;
  const RaceStanding& racer = progress.rows[size_t(Index)];
  Parts().SelfGround.SetActive(racer.isSelf);
  ShowRacer(racer, *Parts().HeadRoot, *Parts().NameItem, m_head);
  Parts().CupCount_txt->SetString(core::Utils::GetNumberString(racer.score));
  ShowPlace(Index);
  const int before = std::exchange(m_score, racer.score);
  // The number pops only when the same racer has gained. A cell reused for racer 5 after racer 2
  // just shows the other score, even a higher one; when racer 5 then goes from 30 to 35, it pops.
  // Both fields are exchanged before the return, so the next comparison starts from what is shown
  // now.
  if (std::exchange(m_racer, racer.racer) != racer.racer || racer.score <= before) return;
  constexpr float kLarge = 1.4f, kSeconds = 0.35f;
  engine::Node* score = &Parts().CupCount_txt->GetNode();
  score->SetLocalScale(kLarge);
  engine::TweenScale(score, 1, kSeconds).SetEase(engine::Ease::OutBack);
}

// The first three places get a picture and the others a number. The number is set either way, but
// stays hidden behind a medal.
void RaceRow::ShowPlace(int index) {
  constexpr int kMedals = 3;
  const int place = index + 1;
  Parts().Rank_img.SetActive(place <= kMedals);
  Parts().Rank_txt.SetActive(place > kMedals);
  const PlacePrize prize = Race().PrizeOf(place);
  Parts().Reward_Box_btn.SetActive(prize.bundle > 0);
  ShowBox(Parts().Reward_Box_btn->GetNode(), prize);
  Parts().Rank_txt->SetString(std::to_string(place));
  if (place <= kMedals)
    Parts().Rank_img->sprite =
        assets::AssetManager::LoadSprite(ui::GUIInfiniteScrollView::GetRankIcon(place));
}

// ---------------------------------------------------------------- what it is about

void RaceRules::OnShow() {
  // The boxes look as they do on the start page, since both use ShowBoxes with the current
  // progress.
  const RaceProgress progress = Race().Progress();
  ShowBoxes(Parts().Boxes, progress);
  Parts().RewardDesc->SetString(GetStr(int(Parts().DescTextId) + progress.stage - 1));
  Race().ReportRules();
}

// ---------------------------------------------------------------- below a level's card

void RaceBanner::RegisterEvent() {
  AddUIClickEvent(Parts().StartBtn, [this] { OnStart(); });
  AddUIClickEvent(Parts().BgBtn, [this] { OnOpenRace(); });
  // Each change draws the whole banner again through OnShow, which relies on the places and heads
  // that InitCtrl has set up.
  AddEvent(event::OnRaceChanged, engine::On<&RaceBanner::OnShow>(this));
}

void RaceBanner::InitCtrl() {
  // Takes the places from the layout, which must happen before StandAsBefore moves a card; later
  // moves all go by these positions.
  for (const auto& card : Parts().Racers)
    m_places.push_back(engine::RectTransform::Ensure(*card->Root()).GetAnchoredPosition());
  m_heads.resize(m_places.size());
  const RaceProgress progress = Race().Progress();
  // A smaller number is a better place. PlaceOnBanner is 0 when nothing was shown in this race,
  // and no place is below that.
  m_isClimbDue = progress.step == RaceStep::Running && progress.place < Race().PlaceOnBanner;
  if (m_isClimbDue) StandAsBefore(Race().PlaceOnBanner, progress.place);
}

void RaceBanner::OnShow() {
  const RaceProgress progress = Race().Progress();
  const bool isRunning = progress.step == RaceStep::Running, isDecided = progress.step == RaceStep::Decided;
  home::ActBannerManager::SetBannerTitleBg(Parts().Board.Get(), Parts().Line.Get());
  Parts().ContentView.SetActive(isRunning);
  Parts().StartView.SetActive(!isRunning);
  Parts().LeadBar.SetActive(isRunning);
  // The picture changes only for a won prize; otherwise it stays as it is.
  if (isDecided && Race().HasPrize()) ShowBox(Parts().Picture->GetNode(), Race().PrizeOf(progress.place));
  const auto& says = Parts().Invitation;
  says->SetString(isDecided ? engine::FormatText(GetStr(kPlaceText), progress.place)
                            : GetStr(says->DictionaryTableID));
  Parts().StartText->SetString(GetStr(!isDecided ? kJoin : Race().HasPrize() ? kClaim : kContinue));
  if (!isDecided) InitCommonClock(Parts().ClockRoot.Get(), progress.remainTime, "CommonActivityClock");
  if (isRunning) ShowRacers(progress);
}

void RaceBanner::ShowRacers(const RaceProgress& progress) {
  if (Parts().LeadBar && progress.rows.size() > 1) {
    // The share is always that of the player, and the bar is mirrored when he is behind. Leading
    // by 30 to 10 gives 0.75, cut to 0.6, unmirrored; trailing by 10 to 30 gives 0.25, raised to
    // 0.4, mirrored.
    const bool isAhead = progress.rows[0].isSelf;  // his part lies on the side of his card
    Parts().LeadBar->SetValueByTween(
        ShareOf(progress.rows[isAhead ? 0 : 1].score, progress.rows[isAhead ? 1 : 0].score), false);
    Parts().LeadBar->GetNode().SetLocalScale({isAhead ? 1.0f : -1.0f, 1, 1});
  }
  for (size_t i = 0; i < m_places.size(); ++i) {
    const RacerCard& card = *Parts().Racers[i];
    const bool isThere = i < progress.rows.size();
    card.Root()->SetActive(isThere);
    if (!isThere) continue;
    const RaceStanding& racer = progress.rows[i];
    card.SelfBoard.SetActive(racer.isSelf);
    card.ScoreNum->SetString(progress.goal > 0 ? engine::Format("{}/{}", racer.score, progress.goal)
                                               : core::Utils::GetNumberString(racer.score));
    ShowRacer(racer, *card.HeadRoot, *card.NameItem, m_heads[i]);
    // While a climb is due, the cards keep the numbers that StandAsBefore gave them, else they
    // would tell the end of it in advance.
    if (!m_isClimbDue) ShowPlace(card, int(i) + 1);
  }
}

void RaceBanner::ShowPlace(const RacerCard& card, int place) {
  card.RankBg.SetActive(place == 1);
  card.RankNum->SetString(std::to_string(place));
}

// The cards are those of the new order; they begin where their players stood before.
void RaceBanner::StandAsBefore(int from, int to) {
  for (size_t i = 0; i < m_places.size(); ++i) {
    const RacerCard& card = *Parts().Racers[i];
    // Every card goes to its own place first, because an earlier call may have arranged them for
    // another climb.
    engine::RectTransform::Ensure(*card.Root()).SetAnchoredPosition(m_places[i]);
    ShowPlace(card, int(i) + 1);
  }
  for (int place = to; place <= from; ++place) {
    const RacerCard& card = *Parts().Racers[size_t(place) - 1];
    // The climber goes back to `from`, and each one he has passed goes one place up. For a climb
    // from 3 to 1, card 1 stands at 3, card 2 at 1 and card 3 at 2.
    const int before = place == to ? from : place - 1;
    engine::RectTransform::Ensure(*card.Root()).SetAnchoredPosition(m_places[size_t(before) - 1]);
    ShowPlace(card, before);
  }
}

void RaceBanner::OnParentOpenAnimationEnd() {
  const RaceProgress progress = Race().Progress();
  if (progress.step != RaceStep::Running) return;
  // Remembered even when no climb is due, so that the next banner compares with the place shown
  // here.
  const int from = std::exchange(Race().PlaceOnBanner, progress.place);
  if (!std::exchange(m_isClimbDue, false)) return;
  StandAsBefore(from, progress.place);  // a rival may have scored meanwhile
  // If the player has fallen back to `from` or below it meanwhile, the call above has already put
  // all cards at their own places.
  if (progress.place < from) Climb(from, progress.place);
}

// The player's card passes the others, each of which makes room as he comes by.
void RaceBanner::Climb(int from, int to) {
  constexpr float kEach = 0.35f;
  const auto& cards = Parts().Racers;
  const auto slide = [&](int place, float seconds) {
    return engine::TweenAnchored(cards[size_t(place) - 1]->Root().Get(), m_places[size_t(place) - 1], seconds)
        .SetEase(engine::Ease::InOutQuad);
  };
  cards[size_t(to) - 1]->Root()->SetAsLastSibling();
  slide(to, kEach * float(from - to));
  // From 3 to 1 the player's card takes 0.7 seconds. Card 3 moves down at once and he becomes 2;
  // after 0.35 seconds card 2 moves down and he becomes 1.
  for (int place = from; place > to; --place) {
    RegisterTimer(kEach * float(from - place), [this, slide, place, to] {
      slide(place, kEach);
      ShowPlace(*Parts().Racers[size_t(place) - 1], place);
      ShowPlace(*Parts().Racers[size_t(to) - 1], place - 1);
      app::AudiosManager::Instance().PlayOneShot(ui::GUIRankAnimBehaviour::ItemUpAudio);
    });
  }
}

// Closes the level's card if it is open and returns the way back to it. An empty function means
// that there was none, which callers test before they use it.
std::function<void()> LeaveLevelCard() {
  if (!level::UICtrlMenuPlayBase::UICtrl()) return {};
  level::UICtrlMenuPlayBase::CloseUI();
  return [] { level::UICtrlMenuPlayBase::OpenUI(level::OpenMenuPlayWay::enNone); };
}

// The time may have run out while the card was open.
void RaceBanner::OnStart() {
  RaceHost& race = Race();
  if (race.Progress().step != RaceStep::Waiting) return OnOpenRace();
  // Comes before the card is closed, so a refusal leaves the player where he was.
  if (!MayBeginOrSays()) return;
  const auto backToCard = LeaveLevelCard();
  const bool isAnswered = race.Start(
      [backToCard] {
        if (backToCard) backToCard();
      },
      "game_start");
  // Once the race has begun, the callback above is in charge of the way back. From here on nothing
  // has begun: true from Start then means that it is too late, which needs a word, while for false
  // Start has already said why.
  if (race.Progress().step != RaceStep::Waiting) return;
  if (isAnswered) ui::UICtrlCommonToast::OpenUI(GetStr(kIsOverText));
  if (backToCard) backToCard();
}

bool OpenFromLevelCard(RaceHost& race) {
  const auto backToCard = LeaveLevelCard();
  // With a prize waiting, the card is closed but neither the page nor the way back is used. The
  // result still says that a card was open.
  if (backToCard && !race.HasPrize()) race.Open(kFromLevelCard, [backToCard] { ui::AfterGifts(backToCard); });
  return bool(backToCard);
}

// After a level the way to the prize leads home.
void RaceBanner::OnOpenRace() {
  const bool isDecided = Race().Progress().step == RaceStep::Decided;
  // The order matters: OpenFromLevelCard has to run whatever the step, as it also closes the card
  // and opens the page.
  if (!OpenFromLevelCard(Race()) && isDecided) ui::GUIManager::Instance().HandleBackInput();
}

// ---------------------------------------------------------------- its icon

void ShowRaceOnIcon(home::UIViewIcon& icon, const RaceHost& race) {
  const RaceProgress progress = race.Progress();
  const bool isRunning = progress.step == RaceStep::Running;
  const bool hasPrize = progress.step == RaceStep::Decided && race.HasPrize();
  icon.StartBoard_obj.SetActive(progress.step == RaceStep::Waiting);
  icon.TimePill.SetActive(progress.step != RaceStep::Waiting && !hasPrize);
  icon.RewardOpenRoot_obj.SetActive(hasPrize);
  icon.ShowTime(isRunning ? progress.remainTime : 0);
  // A running race shows the place that the icon has reached so far, and any other step the one
  // from the progress. A place of 0 hides the rank below.
  const int place = isRunning ? race.PlaceOnIcon() : progress.place;
  icon.RankFather_obj.SetActive(progress.step != RaceStep::Waiting && place > 0);
  icon.RankTmp_txt->SetString(std::to_string(place));
  ShowOnly(icon.CustomObjects, progress.stage);
}

}  // namespace activities
