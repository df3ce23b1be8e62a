/*
 * Draws the season's windows: the page of levels with the bank as its last row, the ticket offer,
 * the thanks for a ticket, the season's beginning and the icon at home. What is true comes from
 * the season's manager; what the player has already been shown is kept apart, in SeenLevel and
 * SeenCoins, and the rows draw by that. Climb raises the shown values towards the true ones step
 * by step, refreshing the rows as it goes. A row claims through the manager and hands its box to
 * the page through onClaimed, so that the page plays the opening.
 */
#include "events/season/SeasonWindows.h"

#include <algorithm>
#include <cmath>

#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "config/GameTable.h"
#include "core/utils/Objects.h"
#include "core/utils/Texts.h"
#include "engine/base/Format.h"
#include "engine/loop/Time.h"
#include "engine/motion/Tween.h"
#include "home/UICtrlTab.h"
#include "player/UserEvents.h"
#include "rewards/ui/SeasonPrizes.h"
#include "shop/wares/ShopManager.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/popups/PlaceIn.h"
#include "ui/popups/UICtrlCommonConfirmTip.h"
#include "ui/popups/UICtrlCommonToast.h"
#include "ui/widgets/ButtonColor.h"

namespace events {

using app::VibrateManager;
using config::GameTable::GetStr;
using engine::On;
using player::User;
using rewards::PrizeBoxState;

namespace {

constexpr int kBarAudio = 269, kLevelAudio = 270, kUnlockAudio = 187;
constexpr int kClaimAll = 21227, kGetTicket = 20243, kNothingToClaim = 21212, kSeasonReward = 20493;
constexpr int kFirstPrize = 20150, kTicketText = 20152;
constexpr int kBankFull = 10003, kBankIsLocked = 21740, kBankIsOpen = 21743;

SeasonActivityManager& Season() { return SeasonActivityManager::Instance(); }
// The level up to which the page has played its climb. It trails the current level until Climb has
// caught up, and the rows count as reached by this one.
db::Pref<int>& SeenLevel() { return User::Instance().SeasonActivityOldRewardLevel; }
// The coins the bank's row shows. They follow the saved ones only when the flying coin has landed
// in FillBank.
db::Pref<int>& SeenCoins() { return User::Instance().SeasonBonusBankOldSavedCoins; }

// Four beads lie between two levels: so many are lit on the way to the next one.
constexpr int kBeads = 4;
// Written by OnCount and read by each row's ShowWay, so the rows on both sides of a way agree on
// its beads.
int s_litBeads = 0;

// The icon counts only when the flag is exactly 1; otherwise no look is given, whatever the icon's
// id.
std::string LookOf(int isSpecial, int icon) { return isSpecial == 1 ? rewards::PrizeBox::LookOf(icon) : ""; }

// The prize is as large as its button leaves room.
void ShowClaim(const UISeasonPrize& unit, bool isReady) {
  constexpr float kAlone = 0.78f, kAboveButton = 0.56f;
  unit.ClaimBtn.SetActive(isReady);
  unit.Prize->GetNode().SetLocalScale(isReady ? kAboveButton : kAlone);
  unit.Prize->GetNode().SetLocalPosition({0, isReady ? 54.f : 10.f, 0});
}

// The level is seen below the last ones before it, and no row is cut by the columns' heads.
constexpr auto kRowFocus = ui::ScrollFocusPosition::Top;
// Two rows are left above the level: 5 gives row 3, while 0, 1 and 2 all give row 0.
int FirstRow(int level) { return std::max(0, level - 2); }

}  // namespace

// ---------------------------------------------------------------- the page

void UICtrlTabSeasonReward::RegisterEvent() {
  AddUIClickEvent(uiview->OpenGoldenTicket_btn, [this] { OnClickOpenGoldenTicket(); });
  AddUIClickEvent(uiview->Des_btn, [] { UICtrlSeasonInstruction::OpenUI(); });
  for (const auto& changed :
       {player::event::SeasonActivityGoldenStateChange, player::event::SeasonActivitySvipStateChange})
    AddEvent(changed, On<&UICtrlTabSeasonReward::OnTicketBought>(this));
  // OnEnd takes this listener off again; the two must name the same method.
  uiview->Progress->onValueChanged.Add(On<&UICtrlTabSeasonReward::OnCount>(this));
}

void UICtrlTabSeasonReward::OnShow() {
  // The level seen last may lie above the current one, as when levels count from the start again.
  // Without the cap, rows not yet reached would be drawn as reached and Climb would have nothing
  // to play.
  SeenLevel() = std::min(SeenLevel().Get(), Season().CurrentLevel());
  core::Utils::SetSprite(uiview->ContentBgImg, Season().ThemeSprite("ui_season_main_bg_"));
  core::Utils::SetSprite(uiview->IntegralPropImg, Season().ThemeSprite("ui_season_both_point_key_"));
  uiview->Title_txt_simple->SetString(GetStr(Season().Theme().TabTitleNameId));
  ShowClock(Season().RemainTime());
  // The bar starts at the points it had when the page was last closed; Climb moves it on from
  // there.
  ShowLevel(User::Instance().SeasonActivityTabSeasonRewardLastPoint);
  ShowButton();
  // With 30 as the highest level there are 32 rows: 0 to 30 are levels and 31 is the bank.
  const int rows = Season().MaxRewardLevel() + 2;  // the bank is the last one
  const auto row = [this](engine::Node* root) {
    return UICtrlSeasonRewardGroup::OpenChildUI(
        root, {.onClaimed = [this](int level, rewards::PrizeBox& box, rewards::RewardList prize) {
          // The claim has already been made when this runs, so the button's colour is counted anew
          // before the box opens.
          ShowButton();
          OpenPrize(level, box, std::move(prize), Alive()).Start();
        }});
  };
  // The flag asks for one showing of the whole list and is used up here. The list then starts at
  // the bank, and Climb scrolls it back to the player's level.
  m_isIntroduced = !User::Instance().SeasonActivityIsPlayViewAnim;
  User::Instance().SeasonActivityIsPlayViewAnim = false;
  uiview->slider->InitWithIndex(rows, m_isIntroduced ? FirstRow(SeenLevel()) : rows - 1, row, kRowFocus);
  m_opening = 0;
  Season().OnPageOpened();
  Season().Report("Season_Open");
  Poster_Season::Instance().ReportEvent("season_open");
}

// The climb waits for the window's own animation to end, so that none of it is missed.
void UICtrlTabSeasonReward::OnOpenAnimationEnd() { Climb(Alive()).Start(); }

// Fills the bar once for each level not yet shown, then moves it to the points held now. With 3
// seen and 5 reached, it fills for level 4, fills for level 5, and ends on the way to 6. The coins
// and the guide come after that. It can be run again: with nothing new it passes over the loop and
// the bank.
engine::Task<> UICtrlTabSeasonReward::Climb(engine::CancelToken shown) {
  constexpr float kScroll = 0.4f, kBetween = 0.15f;
  const User& user = User::Instance();
  // The exchange lets the long scroll happen only once per showing, although OpenLocksInView calls
  // Climb again.
  if (!std::exchange(m_isIntroduced, true)) {
    constexpr float kWholeList = 2;
    co_await engine::Seconds(
        uiview->slider->ScrollToIndexIfNeeded(FirstRow(SeenLevel()), {}, kWholeList, kRowFocus), shown);
  }
  if (SeenLevel() < Season().CurrentLevel()) app::AudiosManager::Instance().PlayOneShot(kBarAudio);
  while (SeenLevel() < Season().CurrentLevel()) {
    co_await uiview->Progress->SetValueByTweenAsync(uiview->Progress->ValueRange().y, true);
    // The tween was awaited without the token, so the view may be gone by now.
    if (!uiview) co_return;
    // Must be raised before the rows and the bar are drawn, since both go by it.
    ++SeenLevel();
    app::AudiosManager::Instance().PlayOneShot(kLevelAudio);
    VibrateManager::Instance().TriggerVibrate(app::VibrateScene::TreasurePassNewLevel);
    RefreshRows();
    uiview->slider->ScrollToIndex(FirstRow(SeenLevel()), {}, kScroll, kRowFocus);
    ShowLevel(0);
    co_await engine::Seconds(kBetween, shown);
  }
  // Not awaited: the coin or the guide may start while the bar still moves.
  uiview->Progress->SetValueByTween(float(user.SeasonActivityIntegralCount), true);
  if (SeenCoins() < user.SeasonBonusBankCurrentSavedCoins) co_await FillBank(shown);
  ExplainOnce();
}

// Scrolls to the bank and lets a coin fly into it from the head of the page. If the bank's row
// isn't there after the scroll, nothing is marked as seen, and the next Climb tries again.
engine::Task<> UICtrlTabSeasonReward::FillBank(engine::CancelToken shown) {
  constexpr float kScroll = 0.4f, kFly = 0.7f;
  const int last = Season().MaxRewardLevel() + 1;
  co_await engine::Seconds(uiview->slider->ScrollToIndexIfNeeded(last, {}, kScroll), shown);
  auto* bank = dynamic_cast<UICtrlSeasonRewardGroup*>(uiview->slider->GetItemByDataIndex(last));
  if (!bank) co_return;
  engine::Node& coin = *uiview->FlyCoin;
  coin.SetPosition(uiview->GrandPrizeCoinRoot_obj->Position());
  coin.SetActive(true);
  co_await engine::TweenMoveWorld(&coin, bank->BankPlace().Position(), kFly).SetEase(engine::Ease::InOutQuad);
  if (!uiview) co_return;
  coin.SetActive(false);
  // Marked only after the landing, so a flight cut short is played again by a later Climb. The
  // refresh below then draws the new number.
  SeenCoins() = User::Instance().SeasonBonusBankCurrentSavedCoins.Get();
  RefreshRows();
}

// From the top of what is in view, one after another.
engine::Task<> UICtrlTabSeasonReward::OpenLocksInView(engine::CancelToken shown) {
  constexpr float kBetween = 0.4f;
  // The last index is asked for anew on each pass, so the loop keeps to what is in view if the
  // list moves during the pauses.
  for (int index = uiview->slider->FirstItemIndexInView(); index <= uiview->slider->LastItemIndexInView();
       ++index) {
    auto* row = dynamic_cast<UICtrlSeasonRewardGroup*>(uiview->slider->GetItemByDataIndex(index));
    // Rows without a lock are passed over without a pause, so the rhythm stays even.
    if (!row || !row->HasLock()) continue;
    row->OpenLock();
    co_await engine::Seconds(kBetween, shown);
  }
  // Rows outside the view got no animation; the refresh takes their locks away too.
  RefreshRows();
  co_await Climb(shown);
}

// The ticket is offered once all of it was seen, to who hasn't gone on to something else.
engine::Task<> UICtrlTabSeasonReward::OpenPrize(int level, rewards::PrizeBox& box, rewards::RewardList prize,
                                                engine::CancelToken shown) {
  // Several boxes may be opening at once. With two, the count is 2; the first to finish brings it
  // to 1 and waits, the second brings it to 0, and then both go on, each with its own level.
  ++m_opening;
  co_await box.OpenWith(std::move(prize), shown);
  --m_opening;
  co_await engine::Until([this] { return m_opening == 0; });
  if (ui::IsInFront(*View())) Season().OnPrizeTaken(level);
}

// Guides to the first free prize and, if a ticket is on sale, to its button. It needs row 0 to be
// present in the list, because the guide points at that row's button.
void UICtrlTabSeasonReward::ExplainOnce() {
  auto* first = dynamic_cast<UICtrlSeasonRewardGroup*>(uiview->slider->GetItemByDataIndex(0));
  if (User::Instance().SeasonGuideStep > 0 || !first || !Season().IsClaimable(0, SeasonTrack::Free)) return;
  const auto onSeen = [] {
    // The step is stored when the guide starts, not when it ends, so a guide left halfway doesn't
    // come back.
    User::Instance().SeasonGuideStep = 1;
    Season().Report("Season_Guide_Show", {{"season_guide_type", "get_points_guide"}});
  };
  ui::CommonGuideGroupData guide;
  guide.AddGuideData({.Type = ui::EnGuideType::enSeason_2,
                      .ResponseArea = &engine::RectTransform::Ensure(first->ClaimPlace(SeasonTrack::Free)),
                      .ContentTxt = GetStr(kFirstPrize),
                      .IsShowSkip = true,
                      .SkipBtnClickAct =
                          [] {  // both steps
                            ui::CommonGuideHelper::TryCloseGuide();
                            ui::CommonGuideHelper::ClearGuide();
                          },
                      .StartAct = onSeen});
  // Without an offer the same button claims all prizes, and the text about the ticket wouldn't fit
  // it.
  if (Season().IsTicketOffered()) {
    guide.AddGuideData(
        {.Type = ui::EnGuideType::enSeason_goldenTicket,
         .ResponseArea = &engine::RectTransform::Ensure(uiview->OpenGoldenTicket_btn->GetNode()),
         .ContentTxt = GetStr(kTicketText),
         .IsShowSkip = true,
         .FullScreenSkip = true});
  }
  ui::CommonGuideHelper::StartGuide(std::move(guide));
}

// The next one, and how far the player is to it.
void UICtrlTabSeasonReward::ShowLevel(int points) {
  // Past the highest level the bar belongs to the bank: the coin takes the place of the number.
  const int next = SeenLevel() + 1;
  const bool isBank = next > Season().MaxRewardLevel();
  uiview->GrandPrizeCoinRoot_obj.SetActive(isBank);
  uiview->Level_simple->SetString(isBank ? "" : std::to_string(next));
  // At least 1, so that a level without points leaves no empty range.
  uiview->Progress->SetValueRange({0, float(std::max(1, Season().GetLevelIntegralCount(next)))});
  uiview->Progress->SetValue(float(points), false);
  OnCount(float(points));
}

// Runs on each change of the bar and for ShowLevel. The way is cut into five parts by four beads:
// at 45 of 100 it gives 2.25, so 2 are lit, and at 100 it gives 5, held down to 4.
void UICtrlTabSeasonReward::OnCount(float value) {
  const int full = int(uiview->Progress->ValueRange().y);
  // Cut off and not rounded as the text is: the bank is called full only when the bar has really
  // got there.
  const bool isFull = Season().IsBonusBankFull() && int(value) >= full;
  uiview->Percent_simple->SetString(isFull ? GetStr(kBankFull)
                                           : engine::Format("{}/{}", int(value + 0.5f), full));
  const int lit = std::clamp(int(value * float(kBeads + 1) / float(std::max(1, full))), 0, kBeads);
  // The bar changes far more often than a bead lights up, so the rows are touched only when the
  // number differs.
  if (lit == std::exchange(s_litBeads, lit)) return;
  for (ui::IInfiniteScrollViewItem* row : uiview->slider->Items()) {
    if (auto* level = dynamic_cast<UICtrlSeasonRewardGroup*>(row)) level->ShowWay();
  }
}

void UICtrlTabSeasonReward::RefreshRows() {
  // Goes over a copy, which stays valid even if refreshing a row alters the list's own items. Each
  // row keeps its index and just draws itself anew.
  for (ui::IInfiniteScrollViewItem* row : std::vector(uiview->slider->Items())) row->Refresh(row->Index);
  ShowButton();
}

// Orange sells a ticket, green has prizes to claim, gray has none. OnClickOpenGoldenTicket chooses
// by the same offer, so the look and the deed must change together.
void UICtrlTabSeasonReward::ShowButton() {
  const bool isSold = Season().IsTicketOffered();
  ui::SetButtonColor(*uiview->OpenGoldenTicket_btn, isSold                                ? "orange"
                                                    : Season().GetRemainRewardCount() > 0 ? "green"
                                                                                          : "gray");
  // Who already has a ticket can only be offered the royal one, so that is the picture.
  core::Utils::SetSprite(uiview->Ticket,
                         Season().HasTicket() ? "ui_season_ticket_royal" : "ui_season_ticket");
  uiview->Ticket.SetActive(isSold);
  uiview->GoldenActive_txt_simple->SetString(GetStr(isSold ? kGetTicket : kClaimAll));
}

// Its locks open once the player has been thanked.
void UICtrlTabSeasonReward::OnTicketBought(bool hasTicket) {
  ShowButton();
  // With a ticket the rows stay as they are, still locked, because OpenLocksInView looks for
  // visible locks. A refresh here would take them away without the animation.
  if (!hasTicket) RefreshRows();
}

void UICtrlTabSeasonReward::OnClickOpenGoldenTicket() {
  // If the guide points at this button, the tap counts as its step.
  ui::CommonGuideHelper::TryCloseGuideAndGroupNext();
  if (Season().IsTicketOffered()) {
    UICtrlSeasonGoldenTicket::OpenUI();
    return;
  }
  // The prizes are given here, before any window shows them; the refresh at the end draws their
  // boxes as claimed.
  const rewards::RewardList all = Season().ClaimAll();
  if (all.empty()) {
    ui::UICtrlCommonToast::OpenUI(GetStr(kNothingToClaim));
    return;
  }
  // Lives to the end of the function and so spans the window's opening; as an unnamed temporary it
  // would end at once.
  const rewards::SeasonPrizes::Opening prizes;
  rewards::UICtrlCommonReward::OpenUI({.RewardDataList = all, .ContentStrId = kSeasonReward});
  RefreshRows();
}

// Whatever Climb hadn't played yet counts as seen: closed at 4 of 5, the page starts at 5 next
// time. The coins are left out, so their flight is still to come.
void UICtrlTabSeasonReward::OnEnd() {
  User& user = User::Instance();
  SeenLevel() = Season().CurrentLevel();
  user.SeasonActivityTabSeasonRewardLastPoint = user.SeasonActivityIntegralCount;
  if (uiview) uiview->Progress->onValueChanged.Remove(On<&UICtrlTabSeasonReward::OnCount>(this));
}

// ---------------------------------------------------------------- a level

void UICtrlSeasonRewardGroup::RegisterEvent() {
  AddUIClickEvent(uiview->Ticket, [] {
    if (Season().IsTicketOffered()) UICtrlSeasonGoldenTicket::OpenUI();
  });
  for (const SeasonTrack track : {SeasonTrack::Free, SeasonTrack::Golden})
    AddUIClickEvent(uiview->RewardsUnits[size_t(track)]->ClaimBtn, [this, track] { Claim(track); });
}

// The list uses a row again for other indexes, so everything that depends on the index is set each
// time, including what has to be hidden.
void UICtrlSeasonRewardGroup::OnRefresh() {
  const bool isBank = Index > Season().MaxRewardLevel();
  uiview->Level.SetActive(!isBank);
  uiview->Bank.SetActive(isBank);
  if (isBank) return ShowBank();
  // By the level shown, not the current one: a prize becomes ready only when Climb gets to its
  // row.
  const bool isReached = Index <= SeenLevel();
  uiview->Level_txt->SetString(std::to_string(Index));
  ShowWay();
  uiview->Ticket.SetActive(Index == 0);
  uiview->HasTicket.SetActive(SeasonActivityManager::HasTicket());
  core::Utils::SetSprite(uiview->TicketImg,
                         SeasonActivityManager::HasSvip() ? "ui_season_ticket_royal" : "ui_season_ticket");
  const SeasonRewardData& prizes = Season().PrizesOf(Index);
  for (const SeasonTrack track : {SeasonTrack::Free, SeasonTrack::Golden}) {
    const bool isGolden = track == SeasonTrack::Golden;
    const UISeasonPrize& unit = *uiview->RewardsUnits[size_t(track)];
    const int bundle = Season().BundleOf(Index, track);
    const bool isReady = isReached && Season().IsClaimable(Index, track);
    unit.Root()->SetActive(bundle > 0);
    ShowClaim(unit, isReady);
    unit.Lock.SetActive(isGolden && !SeasonActivityManager::HasTicket());
    // Without a bundle the whole unit is hidden, and there is nothing to put into its box.
    if (bundle < 1) continue;
    unit.Prize->Set({.bundleId = bundle,
                     .look = isGolden ? LookOf(prizes.IsGoldenSpecial, prizes.GoldenSpecialIconID)
                                      : LookOf(prizes.IsFreeSpecial, prizes.FreeSpecialIconID),
                     .state = Season().IsClaimed(Index, track) ? PrizeBoxState::Open
                              : isReady                        ? PrizeBoxState::Ready
                                                               : PrizeBoxState::Shut,
                     .onTaken = [this, track] { Claim(track); }});
  }
}

// A row holds the second half of the way to its level and the first half of the way on. With level
// 3 seen and 3 beads lit, row 3 lights both of its lower ones, and row 4 lights its first and
// leaves its second dark.
void UICtrlSeasonRewardGroup::ShowWay() {
  const int from = SeenLevel();
  core::Utils::SetSprite(uiview->Pearl, Index <= from ? "ui_season_pearl_on" : "ui_season_pearl_off");
  for (int i = 0; i < kBeads; ++i) {
    const bool isBefore = i < kBeads / 2;  // on the way to this level, which began at the one before
    const int start = isBefore ? Index - 1 : Index, bead = isBefore ? i + kBeads / 2 : i - kBeads / 2;
    const bool isLit = start < from || (start == from && bead < s_litBeads);
    core::Utils::SetSprite(uiview->Beads[size_t(i)].Get(),
                           isLit ? "ui_season_bead_on" : "ui_season_bead_off");
  }
}

// The lock's own state isn't enough: it is also set where the level has no golden prize, and it
// may be left over from before the row became the bank.
bool UICtrlSeasonRewardGroup::HasLock() const {
  const UISeasonPrize& golden = *uiview->RewardsUnits[size_t(SeasonTrack::Golden)];
  return uiview->Level->IsActive() && golden.Root()->IsActive() && golden.Lock->IsActive();
}

void UICtrlSeasonRewardGroup::OpenLock() {
  constexpr float kSeconds = 0.35f;
  engine::Node& lock = *uiview->RewardsUnits[size_t(SeasonTrack::Golden)]->Lock;
  app::AudiosManager::Instance().PlayOneShot(kUnlockAudio);
  engine::TweenScale(&lock, 0, kSeconds)
      .SetEase(engine::Ease::InBack)
      .OnComplete([self = engine::Ref(this), &lock] {
        // The refresh only hides the lock, so its size is put back; otherwise it would be
        // invisible when this row shows it again.
        lock.SetLocalScale(1);
        if (self) self->OnRefresh();
      });
}

void UICtrlSeasonRewardGroup::Claim(SeasonTrack track) {
  rewards::RewardList given = Season().Claim(Index, track);
  // A tap that earns nothing, such as a second one on the same prize, ends here without an opening
  // or a step of the guide.
  if (given.empty()) return;
  const UISeasonPrize& unit = *uiview->RewardsUnits[size_t(track)];
  // The button goes at once, and the prize takes its larger size before its box opens.
  ShowClaim(unit, false);
  m_data.onClaimed(Index, *unit.Prize, std::move(given));
  // Leads the guide from the first prize to the ticket's button, if that step was added.
  ui::CommonGuideHelper::TryCloseGuideAndGroupNext();
}

engine::Node& UICtrlSeasonRewardGroup::ClaimPlace(SeasonTrack track) const {
  return uiview->RewardsUnits[size_t(track)]->ClaimBtn->GetNode();
}

void UICtrlSeasonRewardGroup::ShowBank() {
  // The coins already shown, not the saved ones, so the number rises only when the coin has
  // landed.
  const int coins = SeenCoins(), limit = Season().BonusBankCoinLimit();
  const bool hasTicket = SeasonActivityManager::HasTicket();
  uiview->BoxLock_obj.SetActive(!hasTicket);
  uiview->BankSays->SetString(GetStr(hasTicket ? kBankIsOpen : kBankIsLocked));
  uiview->BonusBankProgressBar->SetValueRange({0, float(std::max(1, limit))});
  uiview->BonusBankProgressBar->SetValue(float(coins), false);
  uiview->BonusBankProgressBar_txt_simple->SetString(core::Utils::GetProgressString(coins, limit));
}

// ---------------------------------------------------------------- the golden ticket

void UICtrlSeasonGoldenTicket::OnShow() {
  // Fixed at opening for OnClickClose. With 100 seconds left, closing asks nothing once 98 have
  // passed.
  m_until = engine::Time::Real() + Season().RemainTime();
  OfferPage::OnShow();
  constexpr int kRoyalTicket = 915416, kAllStepsText = 915424;
  if (Season().HasTicket()) uiview->Title_txt->SetString(kRoyalTicket);  // that is what is left to buy
  uiview->AllSteps->SetStringFormat(kAllStepsText, Season().MaxRewardLevel());
  const rewards::RewardList all = Season().GoldenRewards();
  // Rounded up, so that all prizes find a place: 7 in 3 rows lie as 3, 3 and 1. The bounds below
  // are capped, so 4 lie as 2, 2 and none. It needs at least one row, as it divides by their
  // number.
  const size_t rows = uiview->RewardItemPosList.size(), inRow = (all.size() + rows - 1) / rows;
  for (size_t row = 0; row < rows; ++row) {
    const size_t from = std::min(row * inRow, all.size()), to = std::min(from + inRow, all.size());
    uiview->RewardItemPosList[row]
        ->Config({.ItemSpacing = 70, .ShowPlusTag = false})
        .Show({all.begin() + std::ptrdiff_t(from), all.begin() + std::ptrdiff_t(to)});
  }
  constexpr float kHeight = 1300, kSecondWare = 424;
  // The card grows by the height of the second ware only when there is one to show.
  const bool hasTwo = Season().ShopIds().size() > 1;
  uiview->Card->SetHeight(kHeight + (hasTwo ? kSecondWare : 0));
  uiview->WaresRoots[1]->GetNode().SetActive(hasTwo);
}

// Who didn't ask for it may have closed it unread. One that is over goes at once: its clock ends a moment before the
// season does, and without a connection long before.
void UICtrlSeasonGoldenTicket::OnClickClose() {
  constexpr int kTitle = 20242, kSays = 23304, kStay = 23305, kLeave = 22800;
  constexpr double kLastSeconds = 2;
  const bool isOver = !Season().IsTicketOffered() || engine::Time::Real() > m_until - kLastSeconds;
  if (IsOpenedByTap() || isOver) return OfferPage::OnClickClose();
  // The answer may come after the page has gone, hence the reference that is checked. It destroys
  // the page directly, since OnClickClose would ask again.
  const auto leave = [self = engine::Ref<UICtrlSeasonGoldenTicket>(this)] {
    if (self) self->Destroy();
  };
  ui::UICtrlCommonConfirmTip::OpenUI(
      {.Title = kTitle, .Content = kSays, .YesStrId = kStay, .NoStrId = kLeave, .NoAction = leave});
}

void UICtrlWaresSeasonTicket::OnShow() {
  UICtrlWaresBase::OnShow();
  constexpr int kGoldenSays = 915411, kRoyalSays = 915417;
  const bool isSvip = Info()->Type == shop::EnStoreWaresType::SeasonActivitySvip;
  uiview->Ticket.SetActive(!isSvip);
  uiview->SvipTicket.SetActive(isSvip);
  uiview->Says->SetString(isSvip ? kRoyalSays : kGoldenSays);
}

void UICtrlAddLifeSeasonTicket::OnShow() {
  shop::OfferBanner::OnShow();
  // The price and the name come from the ware, so nothing is reported when the shop doesn't find
  // it.
  if (const shop::Ware ware = shop::ShopManager::Instance().LookUpById(m_data.wareId))
    analytics::Report("Life_PurchaseShow",
                      {{"goods_price", engine::Format("{}", ware->DollarPrice)}, {"Goods_Name", ware->Name}});
}

void UICtrlSeasonReward::RegisterEvent() {
  AddUIClickEvent(uiview->Claim_btn, [this] {
    constexpr int kLives = 17;
    // The hearts start from the gift's place, which is read from the view before the answer is
    // given.
    rewards::RewardMoveManager::Instance().StartMove(
        {.ItemId = kLives, .OriPos = uiview->GiftRoot_tra->Position(), .IconSprite = "ui_common_heart"});
    Answer({});
  });
}

void UICtrlSeasonReward::OnShow() {
  constexpr int kGolden = 915410, kGoldenSays = 915418, kRoyal = 915416, kRoyalSays = 915423;
  // Goes by what the player holds now, so the ticket has to be entered before this window opens.
  const bool isRoyal = SeasonActivityManager::HasSvip();
  uiview->Ticket.SetActive(!isRoyal);
  uiview->SvipTicket.SetActive(isRoyal);
  uiview->Title->SetString(isRoyal ? kRoyal : kGolden);
  uiview->Says->SetString(isRoyal ? kRoyalSays : kGoldenSays);
  app::AudiosManager::Instance().PlayOneShot(kUnlockAudio);
}

void UICtrlSeasonTeamGiftFly::OnShow() { Fly(Alive()).Start(); }

// The gift pops up, rests for a moment, then shrinks on its way to the team's tab. Without the tab
// bar it skips the flight, and the window closes itself either way.
engine::Task<> UICtrlSeasonTeamGiftFly::Fly(engine::CancelToken shown) {
  constexpr float kShow = 0.25f, kHold = 0.6f, kFly = 0.5f;
  constexpr int kSound = 214;
  engine::Node& gift = *uiview->Gift_obj;
  gift.SetLocalScale(0);
  app::AudiosManager::Instance().PlayOneShot(kSound);
  co_await engine::TweenScale(&gift, 1, kShow).SetEase(engine::Ease::OutBack);
  co_await engine::Seconds(kHold, shown);
  if (const auto* tabs = home::UICtrlTab::UICtrl()) {
    // Not awaited, so it shrinks while it moves; both take the same time.
    engine::TweenScale(&gift, 0.3f, kFly);
    co_await engine::TweenMoveWorld(&gift, tabs->TabPosition(home::EnTabTag::enTeam), kFly)
        .SetEase(engine::Ease::InQuad);
  }
  Destroy();
}

// ---------------------------------------------------------------- its beginning

void UICtrlSeasonBegin::OnShow() {
  uiview->Title_txt_simple->SetString(GetStr(Season().Theme().ThemeNameId));
  uiview->Des_txt->SetString(GetStr(Season().Theme().BeginDesId));
  core::Utils::SetSprite(uiview->BgImage, Season().ThemeSprite("ui_season_begin_"));
  ShowClock(Season().RemainTime());
}

void UICtrlSeasonInstruction::OnShow() {
  // Found by its path in the layout; if the path doesn't match, the picture stays as it is.
  if (engine::Node* key = uiview->GetNode().Find("Card/Rule1/Picture"))
    core::Utils::SetSprite(key->Get<engine::Image>(), Season().ThemeSprite("ui_season_both_point_key_"));
}

// ---------------------------------------------------------------- at home

void UICtrlIconSeason::OnInit() {
  // Below zero means nothing was shown yet. After that the value outlives the icon, so a new one
  // goes on from what the last one showed.
  if (s_bars < 0) s_bars = Season().BarsFilled();
  ShowBar();
}

void UICtrlIconSeason::OnClickBtn() {
  Poster_Season::Instance().ReportEvent("season_click");
  UICtrlCollectingIcon::OnClickBtn();
}

// The whole part is the level and the rest is the way to the next: 3.4 shows 40 percent and counts
// prizes up to level 3. So the red point grows with the bar and not ahead of it.
void UICtrlIconSeason::ShowBar() {
  uiview->IconSliceProgressBar->ShowPercentDirectly(s_bars - std::floor(s_bars));
  ShowRedPoint(Season().GetRemainRewardCount(std::min(int(s_bars), Season().CurrentLevel())));
}

void UICtrlIconSeason::Refresh() {
  // A running Fill reads the goal anew on each pass and takes in later gains by itself.
  if (m_isFilling) return;
  const float bars = Season().BarsFilled();
  // A gain is played only when nothing is being collected any more; until then the bar keeps its
  // old value.
  if (Season().CurrentCollectNum() == 0 && bars > s_bars) {
    Fill(Alive()).Start();
  } else {
    // Only a lower value is taken over at once; a higher one is left for Fill.
    s_bars = std::min(s_bars, bars);  // another season, or another player
    ShowBar();
  }
}

// Fills bar by bar, stopping at each whole level: from 2.6 to 4.3 it goes to 3, to 4 and then to
// 4.3.
engine::Task<> UICtrlIconSeason::Fill(engine::CancelToken shown) {
  m_isFilling = true;
  while (s_bars < Season().BarsFilled()) {
    const float start = std::floor(s_bars), to = std::min(start + 1, Season().BarsFilled());
    uiview->IconSliceProgressBar->ShowPercentMove(to - start, std::function<void()>());
    const auto isThere = [this] { return !uiview->IconSliceProgressBar->IsChange(); };
    co_await engine::Until(isThere, shown);
    // Stored before drawing, because ShowBar reads it: at a whole number the bar starts empty
    // again and the new level's prizes are counted.
    s_bars = to;
    ShowBar();
  }
  m_isFilling = false;
}

}  // namespace events
