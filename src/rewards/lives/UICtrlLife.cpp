/*
 * Shows the player's lives in a window and offers ways to more: a refill for coins, or lives that
 * the team has sent. What comes afterwards travels along as the two callbacks of LifeWindowData,
 * which OfferLives chooses by whether a level is being played. CheckState redraws the window when
 * lives or sent lives change, while Tick renews just the time. Bought and sent lives leave through
 * LeaveWithLife, which adds them before the heart flies and the callback follows. The way through
 * the shop destroys the window and may open it again with the same callbacks.
 */
#include "rewards/lives/UICtrlLife.h"

#include "analytics/Report.h"
#include "app/AppStateManager.h"
#include "app/LevelEntry.h"
#include "boosters/cards/PlayersPreBoosters.h"
#include "config/GameTable.h"
#include "config/tables/GlobalConfigTable.h"
#include "core/names/CommonSourceAlias.h"
#include "core/utils/Texts.h"
#include "level/LevelManager.h"
#include "level/windows/LevelPopups.h"
#include "level/windows/LevelWindowEvents.h"
#include "player/User.h"
#include "player/UserEvents.h"
#include "rewards/flight/RewardMoveManager.h"
#include "rewards/lives/LifeManager.h"
#include "rewards/lives/UIItemLives.h"
#include "shop/banners/PurchaseBanners.h"
#include "shop/OfferCoins.h"
#include "social/teams/info/UICtrlFreeLives.h"
#include "social/teams/TeamConnection.h"
#include "social/teams/TeamHelp.h"

namespace rewards {

using player::User;
using shop::Shop;
using social::TeamHelp;

namespace {

constexpr int REFILLLIVESTITLE = 10001, TIMETONEXTLIFEDES = 10002;
constexpr int UNLIMITEDLIVESTITLE = 10007, UNLIMITEDDES = 10008;
constexpr int kAskText = 917384;
constexpr char COINFROM[] = "coins";

int RefillPrice() {
  return config::GameTable::GlobalConfigAsset.Param(config::GlobalTableID::AddLifePriceForCoin, 300);
}

// More lives than the cap count as full, too.
bool AreLivesFull() { return User::Instance().Lives >= User::CapOfLife(); }

bool IsInLevel() { return app::AppStateManager::Instance().IsGamePlayState(); }
int SentLives() { return int(TeamHelp::Instance().FreeLives().size()); }

// At home there is time to look who has sent them.
bool LeadsToTeam() { return !IsInLevel() && social::IsTeamUnlocked(); }

void Report(const char* event, analytics::Parameters more = {}) {
  more.emplace_back("life_max", std::to_string(User::CapOfLife()));
  analytics::Report(event, more);
}

// Unlimited lives hide the count: 3 lives are reported as "LifeCount:3", but as "unlimitedstatus"
// while the unlimited ones last.
std::pair<std::string, std::string> LifeStatus() {
  const bool isUnlimited = LifeManager::Instance().IsUnlimitLife();
  return {"life_status",
          isUnlimited ? "unlimitedstatus" : "LifeCount:" + std::to_string(User::Instance().Lives.Get())};
}

}  // namespace

// Giving up puts the chosen boosters back in both cases; in a level it then leads home as well.
void OfferLives() {
  if (IsInLevel()) {
    UICtrlLife::OpenUI({.then = [] { core::EventDispatcher::Notify(level::event::OnGameBuyLiveSuccess); },
                        .without =
                            [] {
                              boosters::PlayersPreBoosters::PutBack();
                              app::LeaveToHome();
                            }});
  } else {
    // Read now and captured by value, so the player comes to this level even if the current one
    // changes while the window is open.
    const int wanted = level::LevelManager::Instance().CurrentLevelScriptable().OpenLevel;
    UICtrlLife::OpenUI({.then = [wanted] { level::OpenLevelStart(wanted); },
                        .without = &boosters::PlayersPreBoosters::PutBack});
  }
}

// The choice is made at the moment of the call, not when the window was opened. Either callback
// may be empty, and then nothing follows.
void LifeWindowData::GoOn() const {
  const auto& next = LifeManager::Instance().CheckIsNoLife() ? without : then;
  if (next) next();
}

void UICtrlLife::RegisterEvent() {
  AddUIClickEvent(uiview->PayBtn_btn, [this] { OnClickPay(); });
  AddUIClickEvent(uiview->FreeLivesBtn_btn, [this] { OnClickFreeLives(); });
  AddUIClickEvent(uiview->Coins, [this] { OpenShop(); });
  AddEvent(player::event::LifeChange, ui::On<&UICtrlLife::CheckState>(this));
  AddEvent(social::event::OnRefreshTabLife, ui::On<&UICtrlLife::CheckState>(this));
}

// The price is written here and not in CheckState, so it stays as it is while the window is shown.
void UICtrlLife::OnShow() {
  uiview->PayPrice_txt_simple->SetString(core::Utility::Number2Thousand(RefillPrice()));
  CheckState();
  ShowBanners();
  IsInLevel() ? Report("add1life_show", {{"addlife_num", std::to_string(SentLives())}})
              : Report("Add2life_Show", {{"life_num", std::to_string(User::Instance().Lives.Get())}});
}

// In a level nothing comes between the player and his next attempt.
void UICtrlLife::ShowBanners() {
  // A purchase may end after the window is gone, hence the checked reference. The data is copied
  // into the answer, so that this doesn't depend on the window either.
  const auto onBought = [self = engine::Ref(this)](const std::string&) {
    if (self) self->Answer([data = self->m_data] { data.GoOn(); });
  };
  // The old offers are let go first. In a level the pointer stays null, which LayOut takes as no
  // offers.
  m_banners = nullptr;
  if (!IsInLevel()) {
    m_banners = shop::PurchaseBanners::Attach(shop::PurchasePositionType::AddLifeActivity,
                                              *uiview->PurchaseBannerFather_rect, onBought);
  }
  LayOut();
}

// The card keeps clear of the coins above it, and of offers that hang below.
void UICtrlLife::LayOut() {
  constexpr float kCoins = 130, kBanners = 435, kOverBanners = 40;
  if (!uiview->Card) return;
  engine::Layout::Settle();  // the card is as high as its content
  uiview->Card->SetCenter(kCoins, m_banners ? kBanners : 0, m_banners ? kOverBanners : 0);
}

// Must set each part both ways, since lives can run out or come back while the window is open. A
// window that is closing keeps its last look.
void UICtrlLife::CheckState() {
  if (IsClosing) return;
  const bool isUnlimited = LifeManager::Instance().IsUnlimitLife();
  const bool needsNone = isUnlimited || AreLivesFull();
  const int sent = SentLives();
  uiview->UnlimitedObj.SetActive(isUnlimited);
  uiview->Cur_txt1_simple.SetActive(!isUnlimited);
  uiview->Cur_txt1_simple->SetString(std::to_string(User::Instance().Lives.Get()));
  uiview->Head_txt1_simple->SetString(isUnlimited ? UNLIMITEDLIVESTITLE : REFILLLIVESTITLE);
  uiview->Desc_txt1.SetActive(isUnlimited || !AreLivesFull());
  uiview->Desc_txt1->SetString(isUnlimited ? UNLIMITEDDES : TIMETONEXTLIFEDES);
  uiview->Ways.SetActive(!needsNone);  // without them the card is smaller
  uiview->FullBtn_btn.SetActive(needsNone);
  uiview->PayBtn_btn.SetActive(!needsNone);
  // At home the button stays even with nothing sent, as it leads to the team, where the player can
  // ask. In a level it needs lives that can be taken at once.
  uiview->FreeLivesBtn_btn.SetActive((sent > 0 || LeadsToTeam()) && !needsNone);
  if (sent > 0) {
    // With a cap of 5, 7 sent lives are shown as "+5".
    uiview->FreeLives_txt_simple->SetString("+" + std::to_string(std::min(sent, User::CapOfLife())));
  } else {
    uiview->FreeLives_txt_simple->SetString(kAskText);
  }
  // The time is written at once rather than with the next tick. The layout comes last, because
  // hiding Ways has changed the height of the card.
  Tick();
  LayOut();
}

void UICtrlLife::Tick() {
  if (!IsClosing) uiview->RemainTime_txt1_simple->SetString(LivesTimeText());
}

// ---------------------------------------------------------------- answers

void UICtrlLife::OnClickPay() {
  if (!IsInLevel()) Report("Add2life_Purchase_Click", {LifeStatus()});
  // Lives may have come back since the button was drawn; without this check the player would pay
  // for nothing.
  if (AreLivesFull()) return;
  if (!User::Instance().SpendGems(RefillPrice(), core::CommonSourceAlias::AddLife)) {
    if (!OpenShop()) shop::TellTooFewCoins();
    return;
  }
  // The coins are spent by now, so the lives must follow on this path.
  LeaveWithLife([] { LifeManager::Instance().LivesToFull(COINFROM); });
  IsInLevel() ? Report("add1life_purchase_Success") : Report("Add2life_Purchase_Success", {LifeStatus()});
}

// And back here from there, unless that has brought lives: then the player goes on.
bool UICtrlLife::OpenShop() {
  // Keeps its own copy of the data, for the window is destroyed before the shop answers. Without a
  // "then", as when opened from the counter, the window comes back in any case.
  const auto back = [data = m_data](const std::string&) {
    data.then && !LifeManager::Instance().CheckIsNoLife() ? data.then() : void(OpenUI(data));
  };
  // Destroyed after the shop has opened, not before: if it can't open, the window stays and the
  // caller can still tell the player.
  if (!Shop::Open(shop::PurchaseFrom::AddLife, back)) return false;
  Destroy();
  return true;
}

void UICtrlLife::OnClickFreeLives() {
  if (LeadsToTeam()) {
    Report("Add2life_Freelives_Click");
    return Answer([data = m_data] { social::UICtrlFreeLives::OpenUI(data); });
  }
  // Takes no more than are missing: with a cap of 5, 3 lives and 7 sent, 2 are taken and the other
  // 5 stay with the team. Full lives give 0 or less, which ends here like an empty list.
  const int wanted = User::CapOfLife() - User::Instance().Lives;
  const int taken = std::min(wanted, SentLives());
  if (taken < 1) return;
  LeaveWithLife([taken] {
    TeamHelp::Instance().TakeFreeLives(taken);
    LifeManager::Instance().AddLives(taken, "TeamFreeLife");
  });
  Report("add1life_usefreelives_click", {{"addlife_num", std::to_string(taken)}});
}

// The player has them at once; the heart only shows where they went.
void UICtrlLife::LeaveWithLife(const std::function<void()>& add) {
  constexpr int kLivesItem = 17;
  // The callback and the heart's place are read before Answer, so the action needs nothing of the
  // window. Without a heart the flight starts at zero.
  auto then = m_data.then;
  const engine::Vec3 start = uiview->Heart ? uiview->Heart->Position() : engine::Vec3();
  Answer([add, start, then] {
    add();
    RewardMoveManager::Instance().StartMove({.ItemId = kLivesItem,
                                             .OriPos = start,
                                             .IconSprite = "ui_common_heart",
                                             .ItemScale = 1.6f,
                                             .EndAction = then});
  });
}

// Whether there is a life is asked in the answer, not at the click. If one has come back
// meanwhile, the window closes and neither callback runs.
void UICtrlLife::OnClickClose() {
  auto without = m_data.without;
  Answer([without] {
    if (without && LifeManager::Instance().CheckIsNoLife()) without();
  });
}

}  // namespace rewards
