/*
 * Decides whether a try gets an offer of extra moves, shows the card for it and puts aside what
 * was won or bought. Offer restores moves from a stuck board, asks Mode and opens the card with
 * the callback that begins the level. That callback is taken out of the card's data before it is
 * used, so it runs once, on closing or after the badge has landed. Record changes and saves the
 * flag that says whether the offer is still open.
 */
#include "level/windows/before/UICtrlExtraMove.h"

#include "adverts/Adverts.h"
#include "app/LevelRecord.h"
#include "app/StoredLevelRecord.h"
#include "config/GameTable.h"
#include "config/tables/GlobalConfigTable.h"
#include "core/names/CommonSourceAlias.h"
#include "core/utils/Objects.h"
#include "engine/loop/Time.h"
#include "level/guides/NewbieGuideManager.h"
#include "level/LevelManager.h"
#include "level/RecordLevelData.h"
#include "level/windows/before/MoveReserve.h"
#include "level/windows/end/AddMovesPosters.h"
#include "level/windows/LevelKind.h"
#include "level/windows/LevelWindowEvents.h"
#include "player/User.h"
#include "shop/OfferCoins.h"

namespace level {
namespace {

using adverts::Adverts;
using config::GlobalTableID;
using player::User;
using shop::PurchaseFrom;

constexpr int kMoves = 5, kPrice = 600;
constexpr int DESCRIBE_AD_STR_ID = 20195, DESCRIBE_COIN_STR_ID = 24497;
constexpr int kExtraMoveAdverts = 1;  // among the kinds of adverts that are counted by day
constexpr const char* kTitles[] = {"ui_gameplay_extramove_normal_bg", "ui_gameplay_extramove_hard_bg",
                                   "ui_gameplay_extramove_superhard_bg",
                                   "ui_gameplay_extramove_onehitwin_bg"};  // by LevelKind
constexpr char kNotBought[] = "none";

int Setting(GlobalTableID id, int otherwise) {
  return config::GameTable::GlobalConfigAsset.Param(id, otherwise);
}

// Whatever ends the game meanwhile, the level goes on with the offer, or with what was bought.
void Record(bool isDue) {
  LevelManager::Instance().ExtraMoveShouldShow = isDue;
  app::LevelRecord::SaveRecordData();
}

// For the level that the offer was made for.
void PutAside(const char* way) {
  // Putting aside or closing the card clears the flag, so an answer that comes after that adds
  // nothing.
  if (!LevelManager::Instance().ExtraMoveShouldShow) return;
  User::Instance().GameStartExtraMovesType = way;
  // Added to what is pending already, so 5 on top of 5 make 10; Record comes after it so that the
  // save is made with the new sum.
  LevelManager::Instance().PendingPreGameSteps += kMoves;
  Record(false);
}

}  // namespace

// ---------------------------------------------------------------- offered or not

// Once for each try, and not in one that goes on after its first move.
PreAddFiveMode UICtrlExtraMove::Mode() {
  const LevelManager& level = LevelManager::Instance();
  const RecordLevelData* interrupted = app::LevelRecord::Current().Interrupted();
  // A try taken up again is offered moves only if its record still has the offer open. With a
  // start level of 30, level 29 gets none and level 30 may.
  const bool isDue = User::Instance().CurPlayMode != player::PlayMode::Replay &&
                     level.OpenLevel >= Setting(GlobalTableID::ExtraMovesStartLevel, 30) &&
                     !NewbieGuideManager::GetIsGuideLevel(level.OpenLevel) &&
                     (!interrupted || interrupted->ExtraMoveShouldShow);
  if (!isDue) return PreAddFiveMode::None;
  if (Adverts::IsOffered(adverts::place::ExtraMoves)) return PreAddFiveMode::Ad;
  const bool isForCoins =
      Poster_AddstepsOptimization::Instance().GetPreCoinSwitch() && User::Instance().IsPurchaseMode();
  return isForCoins ? PreAddFiveMode::Coin : PreAddFiveMode::None;
}

bool UICtrlExtraMove::Offer(std::function<void()> then) {
  ExtraMoveIsShowForEs = ExtraMoveIsClickForEs = false;
  // A reference, so that setting it to 0 empties the record itself and the moves are handed over
  // once.
  auto& fromStuckBoard = app::LevelRecordData::Instance().movesFromStuckBoard;
  const int movesAgain = fromStuckBoard;
  if (movesAgain > 0) {
    fromStuckBoard = 0;
    LevelManager::Instance().PendingPreGameSteps = movesAgain;
    Record(false);
  }
  MoveReserve::Show();
  // Must be read before the type is reset below: moves from a stuck board together with a type
  // other than none rule out a new offer.
  if (movesAgain > 0 && User::Instance().GameStartExtraMovesType != kNotBought) return false;
  const PreAddFiveMode mode = Mode();
  if (!app::LevelRecord::Current().Interrupted()) User::Instance().GameStartExtraMovesType = kNotBought;
  if (mode == PreAddFiveMode::None) return false;
  return OpenUI({mode, std::move(then)});
}

void UICtrlExtraMove::OnBoardStuck() {
  const LevelManager& level = LevelManager::Instance();
  app::LevelRecordData::Instance().movesFromStuckBoard = level.AwardMoves + level.PendingPreGameSteps;
}

// ---------------------------------------------------------------- the card

void UICtrlExtraMove::RegisterEvent() {
  AddUIClickEvent(uiview->ExtraMoveBtn, [this] { OnClickAdvert(); });
  AddUIClickEvent(uiview->CoinBtn, [this] { OnClickCoins(); });
}

void UICtrlExtraMove::OnShow() {
  const bool isForCoins = m_data.mode != PreAddFiveMode::Ad;
  const int advertsLeft = isForCoins ? 0 : Adverts::LeftToday(adverts::place::ExtraMoves);
  m_waited = 0;
  m_isShopping = false;
  uiview->CoinBtn.SetActive(isForCoins);
  uiview->ExtraMoveBtn.SetActive(!isForCoins);
  uiview->AdTipsGroup.SetActive(advertsLeft > 0);
  uiview->AdTipsCount_simple->SetString(std::to_string(advertsLeft));
  uiview->Describe->SetString(isForCoins ? DESCRIBE_COIN_STR_ID : DESCRIBE_AD_STR_ID);
  uiview->CostTxt->SetString(std::to_string(kPrice));
  uiview->CoinStepMarkerCount_simple->SetString("+" + std::to_string(kMoves));
  // The kind is the index, so kTitles needs an entry for each LevelKind, in the order of the enum.
  core::Utils::SetSprite(uiview->Bg_imgL, kTitles[size_t(KindOfLevel())]);
  if (!m_data.then) return;  // it is only looked at
  if (!isForCoins) Adverts::Preload();
  ExtraMoveIsShowForEs = true;
  Record(true);
}

// Who doesn't answer plays without.
void UICtrlExtraMove::Tick() {
  // The wait stands still while the shop is open or taps aren't taken.
  if (!TakesTaps() || m_isShopping) return;
  m_waited += engine::Time::StepLength();
  if (m_waited >= float(Setting(GlobalTableID::ExtraMovesStayTime, 5))) OnClickClose();
}

// The callback is held in a local, since the card is destroyed before it runs, and a second call
// finds none left.
void UICtrlExtraMove::Close() {
  const auto then = std::exchange(m_data.then, nullptr);
  if (then) Record(false);
  Destroy();
  if (then) then();
}

void UICtrlExtraMove::OnClickAdvert() {
  if (!Adverts::Check()) return;
  ExtraMoveIsClickForEs = IsClosing = true;
  User::Instance().PredictAdd5stepsleftNum += 1;
  // The day's count goes up even if the card has gone by now; only the flight or the closing needs
  // it.
  Adverts::Show(adverts::place::ExtraMoves, [self = engine::Ref<UICtrlExtraMove>(this)](bool rewarded) {
    if (rewarded) {
      User::Instance().AddPurchaseAdRewardDailyTimes(kExtraMoveAdverts);
      PutAside("ad");
    }
    if (self) rewarded ? self->FlyIn() : self->Close();
  });
}

void UICtrlExtraMove::OnClickCoins() {
  if (User::Instance().SpendGems(kPrice, core::CommonSourceAlias::ExtraMoves)) {
    PutAside("coin");
    return FlyIn();
  }
  m_isShopping = shop::OfferCoins(PurchaseFrom::BeforeAddFive,
                                  [self = engine::Ref<UICtrlExtraMove>(this)](const std::string&) {
                                    // Back from the shop, the player has the full waiting time
                                    // again.
                                    if (self) self->m_isShopping = false, self->m_waited = 0;
                                  });
}

// The level begins once they have arrived.
void UICtrlExtraMove::FlyIn() {
  // Taken before Close, which would otherwise begin the level at once, ahead of the badge's
  // landing.
  auto then = std::exchange(m_data.then, nullptr);
  if (then) MoveReserve::FlyIn(uiview->CoinStepMarkerCount_simple->GetNode(), std::move(then));
  Close();
}

}  // namespace level
