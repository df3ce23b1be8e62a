/*
 * Shows the league to the player and leads him to its result. The page draws from the manager when
 * it opens and when events tell of a change. Its button and the banner after a won level both go
 * through TryContinueSettle, whose notification lets the page take the result with
 * TrySettleActivity. The switch brings him to the boards, or takes the result itself where there
 * is no such page. The result is taken once and handed on as a copy: first the podium, then the
 * gift, then the change of tier, and at last the caller's callback.
 */
#include "events/ascent/SorvaneAscentWindows.h"

#include <algorithm>

#include "analytics/Report.h"
#include "app/device/AudiosManager.h"
#include "config/GameTable.h"
#include "core/time/Countdown.h"
#include "core/utils/GameState.h"
#include "core/utils/Objects.h"
#include "engine/base/Format.h"
#include "engine/motion/Tween.h"
#include "home/HomepageManager.h"
#include "home/UICtrlTab.h"
#include "level/windows/end/UICtrlGameComplete.h"
#include "net/GameServer.h"
#include "player/UserEvents.h"
#include "rewards/ui/RewardWindows.h"
#include "social/boards/EventBoard.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/UICtrlCommonTips.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace events {

using config::GameTable::GetStr;
using engine::FormatText;
using engine::On;
using engine::RectTransform;
using home::EnTabTag;
using rewards::PrizeBox;

namespace {

constexpr int kTops = 3;
constexpr int kOffline = 10036;  // a text

void ShowTier(UISorvaneAscentTier& card, int tier) {
  card.Root()->SetActive(tier <= Ascent().GetDisplayTierCount());
  core::Utils::SetSprite(card.Badge_img, SorvaneAscentActivityManager::TierIcon(tier));
  card.Name_txt->SetString(SorvaneAscentActivityManager::GetTierName(tier));
}

void ShowPrizeOf(int rank, PrizeBox& box) {
  const int prize = Ascent().GetRankRewardId(rank);
  // A place without a prize hides the box and leaves its old content alone.
  box.GetNode().SetActive(prize > 0);
  if (prize > 0) box.Set({.bundleId = prize, .look = PrizeBox::LookOfPlace(rank)});
}

// Without a server the league runs on the phone, so a missing network counts only where there is
// one.
bool IsOffline() { return net::GameServer::IsThere() && !core::Utils::IsNetworkState(); }
void GoHome() {
  if (home::UICtrlTab* shell = home::UICtrlTab::UICtrl()) shell->Jump2PageIndirectly(EnTabTag::enHome);
}
bool IsOnBoards() { return home::HomepageManager::Instance().CurTabTag() == EnTabTag::enLeaderBoard; }

}  // namespace

// ---------------------------------------------------------------- the list

const RankedPlayer* UICtrlSorvaneAscentPlayerCell::PlayerAt(int index) const {
  // Null for an index outside the list, such as -1 or one past the end, and before the cell has
  // any data. The callers below rely on that.
  const bool isThere = m_data.all && index >= 0 && index < int(m_data.all->size());
  return isThere ? &(*m_data.all)[size_t(index)].player : nullptr;
}

void UICtrlSorvaneAscentPlayerCell::OnRefresh() {
  if (!PlayerAt(Index)) return;
  const RankedPlayer& player = *PlayerAt(Index);
  activities::ShowRanked(*uiview->Row, player);
  ShowPrizeOf(player.rank, *uiview->Prize);
}

void UICtrlSorvaneAscentPlayerCell::RegisterEvent() {
  AddUIClickEvent(uiview->SelfBtn, [this] {
    // Looked up at the tap and not when the handler is made, because the cell's index and the
    // lines behind it can change in between.
    const RankedPlayer* player = PlayerAt(Index);
    if (player && player->isSelf && m_data.onOwnTapped) m_data.onOwnTapped();
  });
}

void UICtrlSorvaneAscentPlayerCell::RefreshWithOldIndex(int oldIndex) {
  // Shows the player of the present index together with the rank that stands at the old one. If
  // either index is outside the list, the row stays as it is.
  const RankedPlayer *player = PlayerAt(Index), *before = PlayerAt(oldIndex);
  if (player && before) uiview->Row->Show(*player, before->rank);
}

// ---------------------------------------------------------------- its page

void UICtrlTabLeaderBoard_SorvaneAscent::RegisterEvent() {
  AddEvent(event::OnSorvaneAscentRankRefreshed, On<&UICtrlTabLeaderBoard_SorvaneAscent::Refresh>(this));
  AddEvent(event::OnSorvaneAscentWaitSettle, On<&UICtrlTabLeaderBoard_SorvaneAscent::Refresh>(this));
  // TryContinueSettle sends this, so the button below reaches ShowResult through the event and not
  // by a direct call.
  AddEvent(event::OnSorvaneAscentWaitClaim, On<&UICtrlTabLeaderBoard_SorvaneAscent::ShowResult>(this));
  AddEvent(player::event::OnAppTimeUpdateSuccess, On<&UICtrlTabLeaderBoard_SorvaneAscent::ShowClock>(this));
  AddUIClickEvent(uiview->SettleBtn, [] { Ascent().TryContinueSettle(false); });
  AddUIClickEvent(uiview->InfoBtn, [] {
    // The guide that OnArrival starts points at this very button, so it is closed before the
    // window opens.
    ui::CommonGuideHelper::TryCloseGuideAndGroupNext();
    UICtrlSorvaneAscentInstruction::OpenUI();
  });
  for (const auto& tier : uiview->Tiers)
    AddUIEvent(&tier->Badge_img->GetNode(), On<&UICtrlTabLeaderBoard_SorvaneAscent::OnTierTapped>(this));
}

void UICtrlTabLeaderBoard_SorvaneAscent::OnTierTapped(engine::Node* badge) {
  constexpr int kLockedText = 24658;
  const auto isIt = [badge](const auto& tier) { return &tier->Badge_img->GetNode() == badge; };
  // The cards stand in the order of the tiers, so the third one, at index 2, is tier 3. Only a
  // tier above the player's own explains itself.
  const int tier = int(std::ranges::find_if(uiview->Tiers, isIt) - uiview->Tiers.begin()) + 1;
  if (tier > Ascent().GetTier())
    ui::UICtrlCommonTips::ShowDescriptionTips(kLockedText, RectTransform::Of(*badge));
}

// Also when the game was away, perhaps for hours in which it stood still.
void UICtrlTabLeaderBoard_SorvaneAscent::ShowClock() {
  InitCommonClock(uiview->ClockRootTransform.Get(), std::max(0.0, Ascent().LogicRemainTime()),
                  "Clock_New_Red");
}

void UICtrlTabLeaderBoard_SorvaneAscent::OnShow() {
  // Set before anything is drawn: it holds ShowResult back until Tick finds the boards to be the
  // current tab.
  m_isArriving = true;
  ShowContent();
  // ShowContent has just switched Running on or off, so this has to come after it.
  if (uiview->Running->IsActive()) uiview->List->JumpToOwn();
  if (IsOffline()) ui::UICtrlCommonToast::OpenUI(GetStr(kOffline));
}

void UICtrlTabLeaderBoard_SorvaneAscent::OnNewScreen() {
  // A jump would cut into a climb that is under way, so that one is left to finish.
  if (uiview->Running->IsActive() && !uiview->List->IsClimbing()) uiview->List->JumpToOwn();
}

void UICtrlTabLeaderBoard_SorvaneAscent::Tick() {
  if (m_isArriving && IsOnBoards()) {
    // Cleared before OnArrival, which ends with ShowResult; that one returns at once while the
    // flag is set.
    m_isArriving = false;
    OnArrival();
  }
  ShowEdges();
  ShowTimeToNext();
}

// Who has climbed since he looked sees himself pass the others.
void UICtrlTabLeaderBoard_SorvaneAscent::OnArrival() {
  constexpr int kGuideText = 24592;
  Ascent().Report("SorvaneAscent_Show", {{"page_from", Ascent().ConsumeShowPageFrom()}});
  Ascent().OnPageSeen();
  // A rank of 0, or one that is no longer in the list, becomes the index -1 here.
  uiview->List->ClimbFrom(IndexOfRank(Ascent().TakeLastShowRank()));
  if (Ascent().NeedNewGuide()) {
    ui::CommonGuideHelper::StartGuide({.Type = ui::EnGuideType::enSorvaneAscentDetail,
                                       .ResponseArea = RectTransform::Of(uiview->InfoBtn->GetNode()),
                                       .ContentTxt = GetStr(kGuideText),
                                       .ArrowState = ui::CommonGuideArrowState::BOTTOM,
                                       .StartAct = [] { Ascent().SetFinishedNewGuide(); }});
  }
  // Takes up a claim whose notification came while the page was still arriving and was passed over
  // then.
  ShowResult();
}

void UICtrlTabLeaderBoard_SorvaneAscent::Refresh() {
  // A hidden page isn't redrawn, since OnShow draws everything afresh.
  if (View()->GetNode().IsActiveInHierarchy()) ShowContent();
}

void UICtrlTabLeaderBoard_SorvaneAscent::ShowContent() {
  const bool isRunning = Ascent().GetPhase() == SorvaneAscentPhase::Running;
  ShowClock();  // the next run may have begun while he looked at the last result
  uiview->Running.SetActive(isRunning);
  uiview->ComingSoon.SetActive(!isRunning);
  ShowSettleBar();
  ShowTier(*uiview->Own, Ascent().GetTier());
  // Up to here it holds with or without a running league. The tiers and the lines are filled only
  // while there is one.
  if (!isRunning) return;
  ShowTiers();
  ShowLines();
}

// While a result waits, the list ends above the way to it.
void UICtrlTabLeaderBoard_SorvaneAscent::ShowSettleBar() {
  constexpr float kSeconds = 0.35f;
  const bool isDue = Ascent().IsResultReady();
  RectTransform& bar = *uiview->SettleBar;
  const float height = bar.Size().y;
  RectTransform& list = *RectTransform::Of(uiview->List->GetNode());
  // With a bar of height 120 the list ends 120 higher, without it at 0. This is done before the
  // early return below, so that it follows the bar's height even when the bar was already there.
  list.SetOffsetMin({list.OffsetMin().x, isDue ? height : 0});
  // Only a change goes further, so that redrawing the page doesn't start the slide again.
  if (isDue == bar.GetNode().IsActive()) return;
  bar.GetNode().SetActive(isDue);
  if (!isDue) return;
  // It starts one height below its place, out of the list's way, and rises to 0.
  bar.SetAnchoredPosition({0, -height});
  engine::TweenAnchored(&bar.GetNode(), {0, 0}, kSeconds).SetEase(engine::Ease::OutBack);
}

void UICtrlTabLeaderBoard_SorvaneAscent::ShowResult() {
  // The phase stays at WaitClaim meanwhile, so nothing is lost; OnArrival asks again.
  if (m_isArriving) return;
  const auto result = Ascent().TrySettleActivity();
  if (!result) return;
  // Taking the result has moved the phase on, so the bar is brought up to date before the windows
  // open.
  ShowSettleBar();
  ShowSorvaneAscentResult(*result, [self = engine::Ref<UICtrlTabLeaderBoard_SorvaneAscent>(this)] {
    // Taking the result can end the event, and the page can go while the windows are open. So the
    // event is asked about first, and self is checked before it is used.
    if (!Ascent().IsOpen()) return GoHome();  // this page has gone
    if (self) self->Refresh();
  });
}

void UICtrlTabLeaderBoard_SorvaneAscent::ShowTimeToNext() {
  constexpr int kEndsIn = 915497, kOnItsWay = 915498;
  if (!uiview->ComingSoon->IsActive()) return;
  const double left = Ascent().RemainTime();
  // Time left comes first, even when offline. Once it has run out, the text tells whether the
  // network is missing or the next run is awaited.
  uiview->Says_txt->SetString(left > 0 ? kEndsIn : IsOffline() ? kOffline : kOnItsWay);
  uiview->TimeText.SetActive(left > 0);
  if (left > 0) uiview->TimeText->SetString(core::TimeUtils::GetCountDownStrAs_HMS(left, true));
}

// The player's own is the largest; those above him are still in the mist.
void UICtrlTabLeaderBoard_SorvaneAscent::ShowTiers() {
  for (int tier = 1; tier <= int(uiview->Tiers.size()); ++tier) {
    UISorvaneAscentTier& card = *uiview->Tiers[size_t(tier) - 1];
    const bool isOwn = tier == Ascent().GetTier();
    ShowTier(card, tier);
    card.Name_txt.SetActive(isOwn);
    // For a player in tier 3, card 3 has full size and its name, card 2 is small in its own
    // colours, and card 4 is small and tinted.
    card.Badge_img->GetNode().SetLocalScale(isOwn ? 1.0f : 0.62f);
    card.Badge_img->SetColor(tier > Ascent().GetTier() ? engine::Color::Hex(0x9FB2D8)
                                                       : engine::Color::Hex(0xFFFFFF));
  }
}

// The lines between the zones stand in the list, too, so an index isn't simply the rank less one:
// with such a line after rank 10, rank 11 has the index 11. A rank below 1 or an unknown one gives
// -1.
int UICtrlTabLeaderBoard_SorvaneAscent::IndexOfRank(int rank) const {
  const auto line =
      std::ranges::find_if(m_lines, [rank](const auto& each) { return each.player.rank == rank; });
  return rank < 1 || line == m_lines.end() ? -1 : int(line - m_lines.begin());
}

void UICtrlTabLeaderBoard_SorvaneAscent::ShowLines() {
  using enum SorvaneAscentRankCellType;
  // The cells read m_lines through a pointer, so the list isn't exchanged under a climb. What is
  // new then shows with the next ShowContent.
  if (uiview->List->IsClimbing()) return;
  m_lines = Ascent().BuildDisplayRankList();
  const auto kindOf = [this](int index) {
    // An index outside the list counts as a player's cell, and PlayerAt then finds nobody for it.
    return index >= 0 && index < int(m_lines.size()) ? int(m_lines[size_t(index)].cellType) : int(RankCell);
  };
  // The cells get the address of m_lines and no copy, so it has to be a member that lives as long
  // as they do.
  const SorvaneAscentLines data{&m_lines, [this] { uiview->List->ScrollToIndex(uiview->List->OwnIndex()); }};
  // Holds for the two zone lines and not for the players' cells.
  uiview->List->keepItemAlive = [kindOf](int index) { return kindOf(index) != int(RankCell); };
  uiview->List->ShowRanks({.count = int(m_lines.size()),
                           .own = IndexOfRank(Ascent().GetSelfRank()),
                           .cell = [data](int kind, engine::Node* root) -> ui::RankedList::Cell* {
                             if (kind == int(UpLine))
                               return UICtrlSorvaneAscentUpLine::OpenChildUI(root, data);
                             if (kind == int(DownLine))
                               return UICtrlSorvaneAscentDownLine::OpenChildUI(root, data);
                             return UICtrlSorvaneAscentPlayerCell::OpenChildUI(root, data);
                           },
                           .kindOf = kindOf});
}

void UICtrlTabLeaderBoard_SorvaneAscent::ShowEdges() {
  using enum SorvaneAscentRankCellType;
  const auto indexOf = [this](SorvaneAscentRankCellType type) {
    // A line that isn't in the list gives the size of the list, which ShowEdges uses below as a
    // sign that it is missing.
    return int(std::ranges::find(m_lines, type, &SorvaneAscentRankInfo::cellType) - m_lines.begin());
  };
  const int up = indexOf(UpLine), down = indexOf(DownLine), count = int(m_lines.size());
  // Both effects show only when the view lies wholly between the two lines. With the lines at 10
  // and 40, a view of 15 to 25 shows them, and one of 5 to 15 doesn't, since the upper line is in
  // sight. If either line is missing, they stay off.
  const bool isBetween =
      up < uiview->List->FirstItemIndexInView() && down < count && down > uiview->List->LastItemIndexInView();
  uiview->UpEffect.SetActive(isBetween);
  uiview->DownEffect.SetActive(isBetween);
}

// ---------------------------------------------------------------- after a won level

bool UICtrlBuffBannerSorvaneAscent::IsToClaim() {
  // Once the run is being settled, only a rank that goes up brings the banner; who stays or goes
  // down sees none.
  return Ascent().IsEnterSettle() && Ascent().IsPromotionRank(Ascent().GetSelfRank());
}

bool UICtrlBuffBannerSorvaneAscent::IsShown(level::PopPositionType position) {
  if (position != level::PopPositionType::Win || !Ascent().IsOpen()) return false;
  const bool isPlaying = !Ascent().IsEnterSettle() && Ascent().GetPhase() == SorvaneAscentPhase::Running;
  return isPlaying || IsToClaim();
}

void UICtrlBuffBannerSorvaneAscent::RegisterEvent() {
  // A banner that is already open when the result comes in changes from the rank to the claim by
  // running OnShow again.
  AddEvent(event::OnSorvaneAscentWaitSettle, On<&UICtrlBuffBannerSorvaneAscent::OnShow>(this));
  AddUIClickEvent(uiview->ClaimBtn, [] {
    // The way to the list is queued first, and then the page over it is closed, if it is still
    // there.
    Ascent().TryContinueSettle(true);
    if (auto* page = level::UICtrlGameComplete::UICtrl()) page->OnClickClose();
  });
}

void UICtrlBuffBannerSorvaneAscent::OnShow() {
  constexpr int kPlace = 915483, kAmongTops = 24618, kGoesUp = 24619;
  const int rank = Ascent().GetSelfRank();
  const bool isToClaim = IsToClaim();
  uiview->RankPanel.SetActive(!isToClaim);
  uiview->ClaimPanel.SetActive(isToClaim);
  // While the run goes on, the text gives the place. To claim, rank 2 is told that he is among the
  // tops, and rank 7 that he goes up.
  uiview->Says_txt->SetString(FormatText(GetStr(!isToClaim      ? kPlace
                                                : rank <= kTops ? kAmongTops
                                                                : kGoesUp),
                                         rank));
  if (isToClaim) return ShowPrizeOf(rank, *uiview->Prize);
  RankBannerList list{.players = Ascent().GetRankList()};
  for (const RankedPlayer& player : list.players) {
    // Each further match overwrites lastUp, while firstDown keeps its first. In a list ordered by
    // rank where ten go up and those from 41 on go down, this gives 10 and 41; firstDown stays 0
    // if nobody goes down.
    if (Ascent().IsPromotionRank(player.rank)) list.lastUp = player.rank;
    if (list.firstDown == 0 && Ascent().IsDemotionRank(player.rank)) list.firstDown = player.rank;
  }
  uiview->ShowPlayers(std::move(list));
}

// ---------------------------------------------------------------- the way to the list

constexpr auto kSwitch = ui::UIPopDefinitionEnum::SORVANE_ASCENT_SWITCH_POP;

// OnRankUpdated comes here without a callback, only to lead him there; the banner gives its claim
// along.
void UICtrlSorvaneAscentSettleSwitch::Queue(std::function<void()> onOpen) {
  ui::AutoPopUIManager& queue = ui::AutoPopUIManager::Instance();
  if (onOpen) queue.CancelUI(kSwitch);  // one that would only lead there
  auto pop = ui::AutoPopUIManager::CreateConfig<UICtrlSorvaneAscentSettleSwitch>(kSwitch);
  pop.Condition = [] { return Ascent().IsEnterSettle(); };  // he may have found it himself, and taken it
  pop.OpenCallback = std::move(onOpen);
  queue.OpenUI(std::move(pop));
}

// It goes under the same kSwitch, so EnterSettleStart cancels one that still waits when the run
// ends.
void UICtrlSorvaneAscentSettleSwitch::QueueWhileRunning(std::function<void()> onOpen) {
  auto pop = ui::AutoPopUIManager::CreateConfig<UICtrlSorvaneAscentSettleSwitch>(kSwitch);
  pop.Condition = [] { return Ascent().IsRunning(); };
  pop.OpenCallback = std::move(onOpen);
  ui::AutoPopUIManager::Instance().OpenUI(std::move(pop));
}

void UICtrlSorvaneAscentSettleSwitch::OnShow() {
  constexpr float kPatience = 3;
  home::UICtrlTab* shell = home::UICtrlTab::UICtrl();
  // Without the shell or its boards page he can't be led anywhere, and Tick shows the result on
  // the spot.
  m_isOnItsWay = shell && shell->HasPage(EnTabTag::enLeaderBoard);
  if (!m_isOnItsWay) return;
  // Noted before the jump, because the page reports on arrival where the player came from.
  Ascent().SetNextShowPageFromPopup();
  shell->Jump2PageIndirectly(EnTabTag::enLeaderBoard);
  core::EventDispatcher::Notify(social::event::OnShowEventBoard, social::EventTab::SorvaneAscent);
  // If the boards don't come up within three seconds, the switch goes away by itself and doesn't
  // wait on.
  RegisterTimer(kPatience, [this] { Destroy(); });
}

// Without that page the result is shown where the player is.
void UICtrlSorvaneAscentSettleSwitch::Tick() {
  if (IsClosing || (m_isOnItsWay && !IsOnBoards())) return;
  // Set before the rest, so that a further tick doesn't go through it a second time.
  IsClosing = true;
  if (!m_isOnItsWay) {
    // The first call moves the phase to WaitClaim, and the second takes the result from there. If
    // nothing is being settled, neither does anything.
    Ascent().TryContinueSettle(false);
    if (const auto result = Ascent().TrySettleActivity()) ShowSorvaneAscentResult(*result, {});
  }
  Destroy();
}

// ---------------------------------------------------------------- its end

static void ShowGift(const SorvaneAscentResult& result, std::function<void()> then) {
  constexpr int kGiftText = 24593, kFirstText = 24407, kTopText = 24408;
  // Without a gift it goes straight on, so the chain doesn't stop here.
  if (result.gift.empty()) return then();
  rewards::UICommonRewardData data{.RewardDataList = result.gift};
  // The places 1 to 3 get theirs in a box with the look of the place, those from 4 on in the
  // common reward window.
  if (result.rank > kTops) {
    data.TitleStrId = kGiftText;
    rewards::UICtrlCommonReward::OpenUI(std::move(data), std::move(then));
  } else {
    data.ContentStrId = result.rank == 1 ? kFirstText : kTopText;
    data.BoxLook = PrizeBox::PicturesOf(PrizeBox::LookOfPlace(result.rank));
    rewards::UICtrlCommonBoxReward::OpenUI(std::move(data), std::move(then));
  }
}

void ShowSorvaneAscentResult(const SorvaneAscentResult& result, std::function<void()> then) {
  // The chain is built from its end, as each window needs what follows it. The result is captured
  // by value, because the windows call back after this function has returned.
  const auto showTiers = [result, then = std::move(then)] {
    // If the window doesn't open, its follow-up is called directly. The switch gives an empty one,
    // hence the check.
    if (!UICtrlSorvaneAscentSettleTierChange::OpenUI(result, then) && then) then();
  };
  const auto showGift = [result, showTiers] { ShowGift(result, showTiers); };
  // A podium that isn't wanted or doesn't open is skipped, and the gift comes at once.
  if (!Ascent().NeedShowSettleRankAnim() || !UICtrlSorvaneAscentSettle::OpenUI(result, showGift)) showGift();
}

// They come to their places one after another, the first one last.
void UICtrlSorvaneAscentSettle::ShowEntry() {
  constexpr int kFirstAudio = 899;
  constexpr float kWait = 0.4f, kBetween = 0.33f, kRise = 0.3f;
  const int count = int(std::min(uiview->Players.size(), Ascent().GetRankList().size()));
  for (int place = 0; place < count; ++place) {
    engine::Node* player = uiview->Players[size_t(place)]->Root().Get();
    // With three players the third rises after 0.4 s, the second after 0.73 s and the first after
    // 1.06 s.
    const float wait = kWait + kBetween * float(count - 1 - place);
    // Read before the scale is set to 0, since the tween has to come back to this size.
    const engine::Vec3 size = player->LocalScale();
    player->SetLocalScale(0);
    engine::TweenScale(player, size, kRise).SetEase(engine::Ease::OutBack).SetDelay(wait);
    RegisterTimer(wait, [place] { app::AudiosManager::Instance().PlayOneShot(kFirstAudio + place); });
  }
}

void UICtrlSorvaneAscentSettle::OnShow() {
  constexpr int kPoints = 915482, kEnd = 915484;
  ShowEntry();
  // The tier comes from the result: TrySettleActivity has already stored the new one as the
  // player's.
  ShowTier(*uiview->Tier, m_data.oldTier);
  uiview->ShowPlayers(Ascent().GetRankList(), GetStr(kPoints));
  uiview->Says_txt->SetString(FormatText(GetStr(kEnd), m_data.rank));
  Ascent().Report("SorvaneAscent_Result_Show", {{"player_tier", std::to_string(m_data.oldTier)},
                                                {"player_rank", std::to_string(m_data.rank)},
                                                {"result", m_data.Name()}});
}

void UICtrlSorvaneAscentSettle::OnEnd() {
  analytics::Report("SorvaneAscent_Result_Hide", {{"response_code", IsOpening() ? "1" : "0"}});
}

void UICtrlSorvaneAscentSettleTierChange::OnShow() {
  constexpr float kBetween = 330, kWait = 0.5f, kSlide = 0.7f;
  constexpr int kMoveAudio = 903, kPromoted = 24615, kHeld = 24616, kDemoted = 24617;
  const auto& [oldTier, newTier, rank, gift] = m_data;
  // The whole row moves to the left, 330 for each tier: 0 for tier 1, -330 for tier 2, -660 for
  // tier 3.
  const auto placeOf = [](int tier) { return engine::Vec2{-kBetween * float(tier - 1), 0}; };
  const auto sizeOf = [](bool isOwn) { return isOwn ? 1.0f : 0.7f; };
  for (int tier = 1; tier <= int(uiview->Tiers.size()); ++tier) {
    UISorvaneAscentTier& card = *uiview->Tiers[size_t(tier) - 1];
    ShowTier(card, tier);
    // Each card starts as it was in the old tier. From 2 to 3, card 2 shrinks from 1.0 to 0.7 and
    // card 3 grows from 0.7 to 1.0; if the tier is held, no card is scaled.
    card.Root()->SetLocalScale(sizeOf(tier == oldTier));
    if (oldTier != newTier)
      engine::TweenScale(card.Root().Get(), sizeOf(tier == newTier), kSlide).SetDelay(kWait);
  }
  engine::Node* way = uiview->Way.Get();
  RectTransform::Of(*way)->SetAnchoredPosition(placeOf(oldTier));
  engine::TweenAnchored(way, placeOf(newTier), kSlide).SetEase(engine::Ease::InOutQuad).SetDelay(kWait);
  uiview->Fireworks.SetActive(false);
  m_isAnimating = true;
  if (oldTier != newTier)
    RegisterTimer(kWait, [] { app::AudiosManager::Instance().PlayOneShot(kMoveAudio); });
  // Runs 1.2 s after the start, when the slide is over, and also when the tier is held, so that
  // m_isAnimating is cleared in that case, too.
  RegisterTimer(kWait + kSlide, [this] { OnArrival(); });
  const std::string before = SorvaneAscentActivityManager::GetTierName(oldTier),
                    now = SorvaneAscentActivityManager::GetTierName(newTier);
  // Going up names the new tier; staying or going down names the rank and the old one.
  uiview->DesText->SetString(newTier > oldTier
                                 ? FormatText(GetStr(kPromoted), now)
                                 : FormatText(GetStr(newTier < oldTier ? kDemoted : kHeld), rank, before));
}

void UICtrlSorvaneAscentSettleTierChange::OnArrival() {
  constexpr int kHoldAudio = 902, kDownAudio = 904, kUpAudio = 905;
  const bool isUp = m_data.newTier > m_data.oldTier, isDown = m_data.newTier < m_data.oldTier;
  m_isAnimating = false;
  uiview->Fireworks.SetActive(isUp);
  // The new tier picks the card, so it has to lie between 1 and the number of cards.
  engine::Node* card = &uiview->Tiers[size_t(m_data.newTier) - 1]->Badge_img->GetNode();
  engine::TweenPunchScale(card, {0.2f, 0.2f, 0}, 0.5f, 4);
  app::AudiosManager::Instance().PlayOneShot(isUp ? kUpAudio : isDown ? kDownAudio : kHoldAudio);
}

}  // namespace events
