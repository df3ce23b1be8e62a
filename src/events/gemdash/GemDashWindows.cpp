/*
 * Draws the gem dash and passes the player's taps on to GemDashManager, which keeps the rounds,
 * the rivals and the balance. The main page first shows tubes and pool as the player last saw
 * them, then plays what has been taken since, and opens the result window once the round can be
 * counted. Closing that window confirms the round and so brings the next one, unless the event is
 * over. The store exchanges gems through the manager and redraws itself from it afterwards. The
 * banner and the icon show the same state in short. Windows that outlive a call are held by
 * engine::Ref and tested before use, since any of them may be gone by then.
 */
#include "events/gemdash/GemDashWindows.h"

#include <algorithm>
#include <cmath>

#include "activities/LeavesWithItsEvent.h"
#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "config/GameTable.h"
#include "core/time/Countdown.h"
#include "core/utils/Texts.h"
#include "engine/base/Format.h"
#include "engine/motion/Tween.h"
#include "home/HomepageManager.h"
#include "player/User.h"
#include "player/UserEvents.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/RewardWindows.h"
#include "shop/OfferCoins.h"
#include "ui/core/OpeningPop.h"
#include "ui/core/SecondTap.h"
#include "ui/core/UIEvents.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/popups/UICtrlCommonQuit.h"
#include "ui/popups/UICtrlCommonSaveDialog.h"
#include "ui/popups/UICtrlCommonTips.h"

namespace events {

using app::PlaySound;
using config::GameTable::GetStr;
using engine::FormatText;
using engine::On;
using enum GemDashRoundState;

namespace {

constexpr int kRoundText = 24413, kFreeText = 24415, kNoFreeText = 24416;
constexpr int kLostText = 24417, kWonText = 24418;
constexpr int kDropAudio = 891, kGateAudio = 892, kWonAudio = 893, kLostAudio = 894, kFlyAudio = 890,
              kLandAudio = 212;
constexpr int kNextRoundAudio = 886, kBeginsAudio = 887, kCountedAudio = 889;

GemDashManager& Dash() { return GemDashManager::Instance(); }

// Who hasn't the coins for it is led to the shop.
bool StartRound() {
  if (!activities::MayBeginOrSays()) return false;
  const bool isTooDear =
      !Dash().IsCurrentRoundUnlocked() && player::User::Instance().Gems < Dash().GetCurrentRoundUnlockCost();
  if (isTooDear) shop::OfferCoins(shop::PurchaseFrom::GemDashUnlockRound);
  return !isTooDear && Dash().StartRound();
}

// Tweens pass through fractions, so the number is rounded to the nearest: 119.6 reads as 120, not
// 119.
std::string Whole(float value) { return core::Utils::GetNumberString(int(std::lround(value))); }

}  // namespace

void UIItemGemDashBalance::OnCreated() {
  UIItemBase::OnCreated();
  // Rewards that arrive are heard here. An exchange is a payment instead, so the store calls
  // ShowCount itself when it refreshes.
  AddEvent(rewards::event::AllRewardArrive, On<&UIItemGemDashBalance::ShowCount>(this));
  ShowCount();
}

void UIItemGemDashBalance::ShowCount() {
  GemsCount_txt->SetString(core::Utils::GetNumberString(Dash().CurrentBalance()));
}

// ---------------------------------------------------------------- a tube

void UIItemGemDashPipe::OnCreated() {
  UIItemBase::OnCreated();
  Fill->onValueChanged.Add(On<&UIItemGemDashPipe::OnCount>(this));
}

// Its owner may have taken more than it holds.
void UIItemGemDashPipe::OnCount(float value) {
  // The bar can't rise above m_holds, so at the brim the true number replaces the bar's value.
  // With room for 500 and 620 taken, the text follows the bar up to 499 and then reads 620.
  TokenCount_txt->SetString(Whole(value < m_holds ? value : std::max(m_holds, m_tokens)));
}

// Sets the tube to what the player saw last, without motion; Drop plays the rest. A null lane
// leaves an empty tube with its waiting sign, as before a round begins.
void UIItemGemDashPipe::Show(const GemDashLane* lane, int full) {
  Owner.SetActive(lane != nullptr);
  Waiting.SetActive(!lane);
  SelfBg.SetActive(lane && lane->isSelf);
  TokenCount_txt.SetActive(lane != nullptr);
  DiamondFlowEffect.SetActive(false);
  // OnCount reads m_holds and m_tokens, so both are set before the bar moves. At least 1 keeps the
  // bar's range from being empty.
  m_holds = float(std::max(1, full));
  // Gems not yet seen are held back: 620 taken with 50 pending shows 570, and Drop then fills up
  // to 620.
  m_tokens = lane ? float(std::max(0, lane->tokens - lane->pending)) : 0;
  Fill->SetValueRange({0, m_holds});
  Fill->SetValue(m_tokens, true);
  // Written directly, so that the text is right even if the bar's value hasn't changed and nothing
  // was raised. The value is capped as the bar's is, and OnCount puts the true number back for a
  // full tube.
  OnCount(std::min(m_tokens, m_holds));
  if (!lane) return;
  activities::ShowRacer({.who = lane->who, .isSelf = lane->isSelf}, *HeadRoot, *NameItem, m_head);
}

// Takes the new total, not the gain.
engine::Task<> UIItemGemDashPipe::Drop(int tokens, engine::CancelToken) {
  DiamondFlowEffect.SetActive(true);
  // Set before the tween, for OnCount needs the final total as soon as the bar reaches the brim.
  m_tokens = float(tokens);
  co_await Fill->SetValueByTweenAsync(m_tokens, true);
  OnCount(std::min(m_tokens, m_holds));
  DiamondFlowEffect.SetActive(false);
}

// ---------------------------------------------------------------- a round

int UICtrlGemDashMain::GetFullCapByPoolTotal(int poolTotal) {
  // Each pair is a pool total and the tube's measure for it, in rising order; the search below
  // takes the first entry that isn't exceeded and relies on that order.
  constexpr std::pair<int, int> kCaps[] = {{1500, 500}, {2000, 600}, {2500, 800}};
  if (poolTotal <= kCaps[0].first) return kCaps[0].second;
  for (size_t i = 1; i < std::size(kCaps); ++i) {
    const auto [lower, least] = kCaps[i - 1];
    const auto [upper, most] = kCaps[i];
    // A pool of 1750 lies halfway from 1500 to 2000 and gives 500 + 0.5 * 100 = 550. One of 2200
    // gives 600 + 0.4 * 200 = 680.
    if (poolTotal <= upper)
      return int(std::lrint(least + float(poolTotal - lower) / float(upper - lower) * float(most - least)));
  }
  return std::end(kCaps)[-1].second;
}

void UICtrlGemDashMain::RegisterEvent() {
  AddUIClickEvent(uiview->Start_btn, [this] { OnStart(); });
  AddUIClickEvent(uiview->Store_btn, [this] { OpenStore("icon"); });
  AddUIClickEvent(uiview->Offer_btn, [this] { UICtrlGemDashOffer::OpenUI({}, RefreshLater()); });
  AddUIClickEvent(uiview->Instruction_btn, [] { UICtrlGemDashInstruction::OpenUI(); });
  // The number beside the pool follows the bar through each step of its tween. OnEnd takes this
  // listener off again with the same binding, so the two lines must change together.
  uiview->Pool->onValueChanged.Add(On<&UICtrlGemDashMain::OnPool>(this));
  AddEvent(rewards::event::AllRewardArrive, On<&UICtrlGemDashMain::ShowBalance>(this));
  AddEvent(event::OnRefreshGemDashIcon, On<&UICtrlGemDashMain::Follow>(this));
  AddEvent(player::event::OnAppTimeUpdateSuccess, On<&UICtrlGemDashMain::OnOnline>(this));
  // The dots depend on flags that change while another window lies over the page, such as whether
  // the offer has been seen.
  AddEvent(ui::event::AnyUIShowHide, On<&UICtrlGemDashMain::ShowDots>(this));
}

void UICtrlGemDashMain::OpenStore(const char* pageFrom) {
  // A named local lives until OpenUI has returned; an unnamed temporary would be gone before the
  // window opens.
  const ui::OpeningPop opening(pageFrom);
  UICtrlGemDashStore::OpenUI({}, RefreshLater());
}

// The event may end, and the page with it, while another window lies over it.
std::function<void()> UICtrlGemDashMain::RefreshLater() {
  return [page = engine::Ref(this)] {
    if (page) page->Refresh();
  };
}

void UICtrlGemDashMain::OnShow() {
  // Comes before Refresh, so that the rivals' latest wins are already counted as pending when the
  // tubes are drawn. The notice it sends doesn't start the filling yet, because Follow waits for
  // m_isInSight.
  Dash().UpdateBotProgress();
  ShowClock(Dash().RemainTime());
  Refresh();
  Dash().Report("GemDash_Show", {{"page_from", CameFrom()}});
}

void UICtrlGemDashMain::Refresh() {
  // Callbacks of other windows end up here as well, when the view may be gone already.
  if (!uiview) return;
  const int round = Dash().CurrentRound(), freeRounds = Dash().FreeRoundCount();
  const GemDashRoundState state = Dash().GetCurrentRoundState();
  uiview->RoundTitle_txt->SetString(FormatText(GetStr(kRoundText), round));
  // With three free rounds the second one reads "2/3". The fourth is beyond them and takes the
  // other text, which is given only the number of free rounds.
  uiview->Desc_txt->SetString(
      round > freeRounds ? FormatText(GetStr(kNoFreeText), freeRounds)
                         : FormatText(GetStr(kFreeText), engine::Format("{}/{}", round, freeRounds)));
  ShowBalance();
  // Here isPaid means that the round still has to be paid for. Once it is unlocked, the plain
  // start button takes the place of the price.
  const bool isWaiting = state == WaitingToStart, isPaid = !Dash().IsCurrentRoundUnlocked();
  uiview->Start_root.SetActive(isWaiting && !isPaid);
  uiview->Buy_root.SetActive(isWaiting && isPaid);
  uiview->Play_root.SetActive(!isWaiting);
  uiview->Buy_txt->SetString(core::Utility::Number2Thousand(Dash().GetCurrentRoundUnlockCost()));
  const std::vector<GemDashLane> lanes = Dash().Lanes();
  uiview->RivalsCome_txt.SetActive(isWaiting);
  uiview->Lift.SetActive(isWaiting);
  uiview->Miner.SetActive(!isWaiting);
  // The pool is drawn as it was before the pending gems left it, to match the tubes. With 900
  // remaining and 40 pending in each of five lanes it starts at 1100, and the flow lets it sink to
  // 900.
  int pool = Dash().CurrentPoolRemaining();
  for (size_t i = 0; i < uiview->PipeRoots.size(); ++i) {
    const GemDashLane* lane = i < lanes.size() ? &lanes[i] : nullptr;  // none before the round begins
    // One measure serves all the tubes, so their levels can be compared.
    uiview->PipeRoots[i]->Show(lane, GetFullCapByPoolTotal(Dash().CurrentPoolTotal()));
    if (lane) pool += lane->pending;
  }
  uiview->Pool->SetValueRange({0, float(std::max(1, Dash().CurrentPoolTotal()))});
  uiview->Pool->SetValue(float(pool), true);
}

void UICtrlGemDashMain::ShowBalance() {
  uiview->Balance->ShowCount();
  ShowDots();
}

void UICtrlGemDashMain::ShowDots() {
  uiview->StoreRedPoint_obj.SetActive(Dash().ShouldShowStoreRedPoint());
  uiview->OfferRedPoint_obj.SetActive(Dash().ShouldShowOfferRedPoint());
}

void UICtrlGemDashMain::Tick() {
  constexpr int kFreeAgain = 24493;
  const double seconds = Dash().SecondsToFreeRounds();
  uiview->FreeResetCountdown_txt.SetActive(seconds > 0);
  if (seconds > 0)
    uiview->FreeResetCountdown_txt->SetString(
        FormatText(GetStr(kFreeAgain), core::TimeUtils::GetFormatCountDownStr(seconds)));
}

void UICtrlGemDashMain::OnPool(float value) { uiview->PoolCount_txt->SetString(Whole(value)); }

void UICtrlGemDashMain::OnOpenAnimationEnd() {
  m_isInSight = true;
  // The rivals' wins are made up for only when the time is known. Without a network a finished
  // round may not be countable yet, so the player is told.
  if (Dash().GetCurrentRoundState() == Completed) activities::IsOnlineOrSays();
  PlayIncrementalSyncFlow(Alive()).Start();
}

// What happens while he looks on, or has left his phone with the page open.
void UICtrlGemDashMain::Follow() {
  // Before the page has opened, the first flow is still to come. During a filling, Refresh would
  // set the bars outright in the middle of their tween. Under the result window the round is being
  // settled. What is skipped stays pending in the manager for a later call.
  if (!m_isInSight || m_isFilling || UICtrlGemDashResult::UICtrl()) return;
  Refresh();
  PlayIncrementalSyncFlow(Alive()).Start();
}

// A round that was over before can be counted now.
void UICtrlGemDashMain::OnOnline() {
  // This notifies the page only if a rival has moved. Follow is called in any case, since the
  // result may have become known without that.
  Dash().UpdateBotProgress();
  Follow();
}

// What all have taken since the player looked last falls into their tubes at once, and out of the pool.
engine::Task<> UICtrlGemDashMain::PlayIncrementalSyncFlow(engine::CancelToken shown) {
  // A copy, taken before the next step clears the pending counts; the filling below still reads
  // them from it.
  const std::vector<GemDashLane> lanes = Dash().Lanes();
  const bool hasPending =
      std::ranges::any_of(lanes, [](const GemDashLane& lane) { return lane.pending > 0; });
  Dash().ClearAllPendingSync();
  if (hasPending) {
    // Keeps Follow away until the bars have come to rest.
    m_isFilling = true;
    PlaySound(kGateAudio);
    PlaySound(kDropAudio);
    // There are no lanes before a round begins, and then no tube is touched.
    for (size_t i = 0; i < std::min(lanes.size(), uiview->PipeRoots.size()); ++i) {
      // Started but not awaited, so that the tubes fill together; the flow waits only for the
      // pool.
      if (lanes[i].pending > 0) uiview->PipeRoots[i]->Drop(lanes[i].tokens, shown).Start();
    }
    co_await uiview->Pool->SetValueByTweenAsync(float(Dash().CurrentPoolRemaining()), true);
    constexpr float kLook = 0.5f;
    co_await engine::Seconds(kLook, shown);
    m_isFilling = false;
  }
  // Reached without pending gems too, so a round that ended earlier still gets its settlement. The
  // page may have closed during the waits above, hence the test of the view.
  if (!uiview || !Dash().IsResultKnown()) co_return;
  PlaySound(kCountedAudio);
  ShowSettlement();
}

// No round follows the event's end, only its store.
void UICtrlGemDashMain::ShowSettlement() {
  // The gain is read now, before the confirmation moves on to another round. The second argument
  // runs when the result closes, and looks the page up anew because it may have gone meanwhile.
  UICtrlGemDashResult::OpenUI({Dash().GetCurrentRoundDisplayEarned()}, [] {
    // Less than a second left counts as the end: the page closes and the round isn't confirmed, so
    // no new one is prepared.
    const bool isOver = !Dash().IsRunning() || Dash().RemainTime() < 1;
    if (auto* page = UICtrlGemDashMain::UICtrl(); page && isOver) return page->Destroy();
    // Must come before Refresh, which would otherwise draw the finished round once more.
    Dash().OnSettlementConfirmed();
    PlaySound(kNextRoundAudio);
    if (auto* page = UICtrlGemDashMain::UICtrl()) page->Refresh();
  });
}

// One button with two uses: it begins a waiting round, and in any other state it leaves the page
// for the next level.
void UICtrlGemDashMain::OnStart() {
  if (Dash().GetCurrentRoundState() != WaitingToStart)
    return LeaveFor([] { home::HomepageManager::Instance().ClickLevelBtn(); });
  constexpr float kPipesRise = 0.4f;
  if (!StartRound()) return;
  ui::KeepSecondTap();  // it would lead to a level: the button says so now
  PlaySound(kGateAudio);
  RegisterTimer(kPipesRise, [] { PlaySound(kBeginsAudio); });
  app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::Click);
  Refresh();
}

void UICtrlGemDashMain::OnEnd() {
  if (uiview) uiview->Pool->onValueChanged.Remove(On<&UICtrlGemDashMain::OnPool>(this));
}

// He may have spent some of them already.
int UICtrlGemDashResult::GemsBefore() const { return std::max(0, Dash().CurrentBalance() - m_data.earned); }

void UICtrlGemDashResult::OnShow() {
  const bool hasWon = m_data.earned > 0;
  PlaySound(hasWon ? kWonAudio : kLostAudio);
  uiview->SuccessTitle_obj.SetActive(hasWon);
  uiview->FailureTitle_obj.SetActive(!hasWon);
  uiview->Desc_txt->SetString(GetStr(hasWon ? kWonText : kLostText));
  uiview->Earned_txt->SetString(core::Utils::GetNumberString(m_data.earned));
  uiview->GemsCount_txt->SetString(core::Utils::GetNumberString(GemsBefore()));
}

// They fly to the others that he has, which are counted on the way.
void UICtrlGemDashResult::OnOpenAnimationEnd() {
  constexpr float kCounting = 0.8f;
  constexpr int kPictures = 10;
  if (m_data.earned < 1) return;
  PlaySound(kFlyAudio);
  // Runs as the pictures land. Each landing is heard, while isCounting lets only the first one
  // start the count; otherwise several tweens would write the same text.
  const auto count = [page = engine::Ref(this), isCounting = false](int) mutable {
    PlaySound(kLandAudio);
    if (!page || std::exchange(isCounting, true)) return;
    // The page can be closed within the time of the count, so it is tested again at each step.
    const auto show = [page](float gems) {
      if (page && page->uiview) page->uiview->GemsCount_txt->SetString(Whole(gems));
    };
    engine::TweenFloat(float(page->GemsBefore()), float(Dash().CurrentBalance()), kCounting, show);
  };
  rewards::RewardMoveManager::Instance().StartMove({.ItemId = boosters::BoostProductId::GemDashGem,
                                                    .OriPos = uiview->Gem->Position(),
                                                    .TarPos = uiview->GemCollect_trans->Position(),
                                                    .IconSprite = "ui_gemdash_icon_collectible",
                                                    .MoveType = rewards::RewardMoveType::Rotate,
                                                    .FlyItemCount = kPictures,
                                                    .SingleItemEndAction = count});
}

// ---------------------------------------------------------------- the store

void UIItemGemDashStore::OnCreated() {
  UIItemBase::OnCreated();
  // Added once for the life of the cell. It reads m_onTap and m_item at the time of the tap, so
  // Show can give the cell another item without adding a second listener.
  AddUIClickEvent(Exchange_btn, [this] {
    if (m_onTap) m_onTap(m_item);
  });
}

static rewards::PrizeBoxData PrizeOf(const GemDashExchangeTableData& item) {
  constexpr const char* kLooks[] = {"gold", "silver", "wood"};
  const bool isBox = item.RewardType == int(GemDashRewardType::Chest);
  // The looks go round by id: 1 is gold, 2 silver, 3 wood, 4 gold again. Ids must be 1 or more, or
  // the index falls outside the list. A prize that isn't a chest gets no look.
  return {.bundleId = item.RewardId, .look = isBox ? kLooks[(item.Id - 1) % 3] : ""};
}

void UIItemGemDashStore::Show(const GemDashExchangeTableData& item, bool isBest,
                              std::function<void(int)> onTap) {
  // Held at 0 in case the table allows fewer than have been taken. Two taken of five leaves "3/5".
  const int left = std::max(0, item.MaxCount - Dash().GetExchangeCount(item.Id));
  m_item = item.Id;
  m_onTap = std::move(onTap);
  Prize->Set(PrizeOf(item));
  GemCost_txt->SetString(core::Utils::GetNumberString(item.GemCost));
  ExchangeCount_txt->SetString(engine::Format("{}/{}", left, item.MaxCount));
  Finish_obj.SetActive(left == 0);
  Exchange_btn.SetActive(left > 0);
  // Marks an item that is still in stock but can't be had now; one that is used up shows its
  // finished sign instead.
  Dear.SetActive(left > 0 && !Dash().CanExchange(item));
  Best.SetActive(isBest);
}

static void OpenOffer(const char* pageFrom, std::function<void()> onClosed = {}) {
  const ui::OpeningPop opening(pageFrom);
  UICtrlGemDashOffer::OpenUI({}, std::move(onClosed));
}

void UICtrlGemDashStore::RegisterEvent() {
  AddUIClickEvent(uiview->Offer_btn, [this] {
    OpenOffer("GemDashStore", [store = engine::Ref(this)] {
      if (store) store->Refresh();  // more can be had
    });
  });
}

// At the event's end it stays for whoever has just paid, or can still have something.
void UICtrlGemDashStore::OnShow() {
  const double seconds = Dash().RemainTime();
  ShowClock(seconds);
  const auto hasMoreToDo = [] { return !Dash().GetTopExchangeableItems(1).empty(); };
  // With no time left no countdown is started, and the store stays until the player closes it.
  if (m_clock && seconds > 0) m_clock->InitTime(seconds, activities::LeavesWithItsEvent(*this, hasMoreToDo));
  Refresh();
  Dash().Report("GemDash_Store_Show", {{"page_from", Dash().IsSettling() ? "settle" : CameFrom()}});
}

void UICtrlGemDashStore::Refresh() {
  if (!uiview) return;
  std::vector<const GemDashExchangeTableData*> items;  // those of events that aren't on are left out
  for (const auto& item : config::GameTable::GemDashExchangeTableAsset.Rows()) {
    if (!rewards::RewardManager::Instance().GetRewardBundle(item.RewardId).empty()) items.push_back(&item);
  }
  uiview->Balance->ShowCount();
  uiview->Offer_btn.SetActive(!Dash().IsSettling() && !Dash().ShopIds().empty());
  // The mark goes to the dearest item within reach, and the first of equals keeps it. If costs are
  // 50, 200 and 200 and all can be had, the first at 200 is marked. If nothing can be had, best
  // stays null and no cell is marked.
  const GemDashExchangeTableData* best = nullptr;
  for (const auto* item : items) {
    if (Dash().CanExchange(*item) && (!best || item->GemCost > best->GemCost)) best = item;
  }
  uiview->Items->CreateCells(int(items.size()), [&](int i, engine::Node& cell) {
    const auto* item = items[size_t(i)];
    cell.Get<UIItemGemDashStore>()->Show(*item, item == best, [this](int id) { Exchange(id); });
  });
}

void UICtrlGemDashStore::Exchange(int itemId) {
  rewards::RewardList given = Dash().TryExchange(itemId);
  // An empty list means that nothing was exchanged or paid, so there is nothing to show.
  if (given.empty()) return;
  rewards::UICtrlCommonReward::OpenUI({.RewardDataList = std::move(given)});
  // One exchange can alter several cells: the stock of this one, which others are now too dear,
  // and which is marked as best.
  Refresh();
}

// At first it is explained. The last time a bubble says that it is.
void UICtrlGemDashStore::OnOpenAnimationEnd() {
  using enum ui::EnGuideType;
  constexpr int kLastChance = 24420, kGems = 24688, kItems = 24689, kExchange = 24690;
  if (Dash().IsSettling())
    return ui::UICtrlCommonTips::ShowDescriptionTips(kLastChance,
                                                     engine::RectTransform::Of(uiview->Balance->GetNode()));
  // The last cell is the one whose exchange button the third step lights.
  const auto* item = uiview->Items->GetComponent<UIItemGemDashStore>(uiview->Items->GetItemCount() - 1);
  if (!item || ui::CommonGuideHelper::IsGuiding() || !Dash().IsStoreGuideDue()) return;
  ui::CommonGuideGroupData guide;
  const auto explain = [&guide](ui::EnGuideType type, engine::Node& target, int text) {
    guide.AddGuideData({.Type = type,
                        .ResponseArea = engine::RectTransform::Of(target),
                        .ContentTxt = GetStr(text),
                        .GuideStyle = ui::EnGuideStyle::Arrow,
                        .FullScreenSkip = true,
                        .ShowContinue = true,  // a tap buys nothing but what the last step lights
                        .ShowContinueDelayTime = 0.5f,
                        .StartAct = [] { Dash().OnStoreGuideSeen(); }});
  };
  explain(enGemDashStoreBalance, uiview->Balance->GetNode(), kGems);
  explain(enGemDashStoreContent, uiview->Items->GetNode(), kItems);
  explain(enGemDashStoreItemExchange, item->Exchange_btn->GetNode(), kExchange);
  ui::CommonGuideHelper::StartGuide(std::move(guide));
}

// Gems for money follow it once. Who leaves it for the last time with gems is asked, and shown what he could have.
void UICtrlGemDashStore::OnClickClose() {
  constexpr int kLeave = 24459;
  // While the guide runs over the store, closing is ignored.
  if (ui::CommonGuideHelper::IsOn(*uiview)) return;
  // Asked before the settling test, and true only once, so the next tap on close goes on to the
  // lines below.
  if (Dash().TakeOfferAfter()) return Answer([] { OpenOffer("GemDashStoreFirstClose"); });
  if (!Dash().IsSettling() || Dash().CurrentBalance() < 1) return Destroy();
  ui::UICtrlCommonQuit::OpenUI({.DescStrId = kLeave,
                                .CostImgStr = "ui_gemdash_icon_collectible",
                                .RemainNum = core::Utils::GetNumberString(Dash().CurrentBalance()),
                                .YesAction = [store = engine::Ref(this)] {
                                  if (store) store->AskAgain();
                                }});
}

// The second question on the way out, with up to three prizes that his gems still buy. If there
// are none, the store closes at once. Confirming leaves, cancelling stays.
void UICtrlGemDashStore::AskAgain() {
  constexpr int kStay = 21388, kLeave = 10047, kMost = 3;
  constexpr float kSize = 0.55f;
  const auto items = Dash().GetTopExchangeableItems(kMost);
  if (items.empty()) return Destroy();
  ui::CommonSaveDialogUIData question{.ConfirmBtnStringId = kLeave, .CancelBtnStringId = kStay};
  question.SlotCount = int(items.size());
  // The list is captured by value, because the slots may be drawn after this function has
  // returned.
  question.CustomSlotRenderer = [items](int slot, engine::Node& place, engine::Ref<ui::GUIButton>) {
    auto* prize = ui::GUIManager::Instance().AddUIItem<rewards::PrizeBox>(&place);
    if (!prize) return;
    prize->Set(PrizeOf(*items[size_t(slot)]));
    prize->GetNode().SetLocalScale(kSize);
  };
  question.OnConfirm = [store = engine::Ref(this)] {
    if (store) store->Destroy();
  };
  ui::UICtrlCommonSaveDialog::OpenUI(std::move(question));
}

// Told at the end of the window rather than on a tap, so that closing by the clock counts as well.
// After the event this is what lets the remaining gems become boosters.
void UICtrlGemDashStore::OnEnd() { Dash().OnStoreSeen(); }

// ---------------------------------------------------------------- elsewhere

void UICtrlBuffBannerGemDash::RegisterEvent() {
  AddUIClickEvent(uiview->BannerBgBtn, [] { OpenPage(); });
  // A waiting round begins right from the banner; otherwise the tap opens the page. The cast gives
  // both branches the same type.
  AddUIClickEvent(uiview->Start_btn,
                  [] { Dash().GetCurrentRoundState() == WaitingToStart ? (void)StartRound() : OpenPage(); });
  AddEvent(event::OnRefreshGemDashIcon, On<&UICtrlBuffBannerGemDash::OnShow>(this));
}

void UICtrlBuffBannerGemDash::OpenPage() {
  // The page opens only if the level card could be left, and is handed the way back to it.
  if (const auto backToCard = activities::LeaveLevelCard()) Dash().OpenPageOnTap("bottom_banner", backToCard);
}

// Serves as the first drawing and as the answer to each refresh notice, so it must set everything
// anew.
void UICtrlBuffBannerGemDash::OnShow() {
  const bool isWaiting = Dash().GetCurrentRoundState() == WaitingToStart,
             isFree = Dash().IsCurrentRoundUnlocked();
  uiview->RoundNum_txt->SetString(FormatText(GetStr(kRoundText), Dash().CurrentRound()));
  uiview->PoolCount_txt->SetString(core::Utils::GetNumberString(Dash().CurrentPoolRemaining()));
  uiview->Start_btn.SetActive(isWaiting);
  uiview->StartText_obj.SetActive(isFree);
  uiview->Spend_obj.SetActive(!isFree);
  uiview->BuyText_txt->SetString(core::Utility::Number2Thousand(Dash().GetCurrentRoundUnlockCost()));
  uiview->PlayerTokens_txt.SetActive(!isWaiting);
  uiview->PlayerTokens_txt->SetString(core::Utils::GetNumberString(Dash().GetCurrentRoundDisplayEarned()));
  uiview->Pool->SetValueRange({0, float(std::max(1, Dash().CurrentPoolTotal()))});
  // Shows what truly remains, pending gems already taken out. They aren't cleared here, so the
  // main page can still play them later.
  uiview->Pool->SetValue(float(Dash().CurrentPoolRemaining()), false);
}

// A hat for each of the first rounds; it says whether one waits, runs or is over.
void UICtrlIconGemDash::Refresh() {
  const GemDashRoundState state = Dash().GetCurrentRoundState();
  const auto& hats = uiview->CustomObjects;
  for (size_t i = 0; i < hats.size(); ++i)
    hats[i]->SetActive(int(i) + 1 == std::clamp(Dash().CurrentRound(), 1, int(hats.size())));
  uiview->StartBoard_obj.SetActive(state == WaitingToStart);
  uiview->TimePill.SetActive(state == Playing);
  uiview->RewardOpenRoot_obj.SetActive(state == Completed);
}

// What is left in the pool, for a moment.
void UICtrlIconGemDash::OnCollected() {
  constexpr float kShown = 1.95f;
  SpanTick();
  uiview->Rank_txt_simple->SetString(FormatText(GetStr(kRoundText), Dash().CurrentRound()));
  uiview->RemainRewardCount_txt->SetString(core::Utils::GetNumberString(Dash().CurrentPoolRemaining()));
  uiview->IconSideBanner_obj.SetActive(true);
  RegisterTimer(kShown, [this] { uiview->IconSideBanner_obj.SetActive(false); });
}

}  // namespace events
