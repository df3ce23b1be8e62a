/*
 * Covers the screen while the store is asked for a payment, then tells how it went. The waiting
 * window starts the purchase itself after a moment, counts the time in Tick, and ends with the
 * store's answer, the player's tap or the longest wait. After a time-out the failure page opens
 * and the store is asked once more, so that a payment which did go through can still replace that
 * page with the thanks. The success window shows the goods or, without any, the ware, and the
 * moves that a level waits for.
 */
#include "shop/purchase/windows/PurchaseProgressWindows.h"

#include <algorithm>

#include "analytics/Report.h"
#include "app/AppEvents.h"
#include "app/device/AudiosManager.h"
#include "board/map/TiledMap.h"
#include "config/tables/IconTable.h"
#include "engine/loop/Time.h"
#include "level/LevelManager.h"
#include "level/windows/end/AddFiveRewards.h"
#include "shop/purchase/IAPManager.h"
#include "shop/ShopEvents.h"

namespace shop {

using engine::On;

// ---------------------------------------------------------------- waiting for the store

void UICtrlPurchaseLoading::RegisterEvent() {
  AddUIClickEvent(uiview->GoOnBtn, [this] { OnTimeOut(); });
  AddEvent(event::OnColsePurchaseLoading, On<&UICtrlPurchaseLoading::OnColsePurchaseLoading>(this));
  AddEvent(app::event::OnApplicationOutGame, On<&UICtrlPurchaseLoading::OnApplicationOutGame>(this));
  AddEvent(app::event::OnApplicationBackToGame, On<&UICtrlPurchaseLoading::OnApplicationBackToGame>(this));
}

void UICtrlPurchaseLoading::OnShow() {
  m_TmpTimer = 0;
  m_isStarted = false;
  m_CloseResult.clear();
  uiview->GoOnBtn.SetActive(false);
  analytics::Report("WaitingPage_Playing", {{"waitingpage_num", "1"}});
}

// An answer that got lost must not keep the player: what is paid comes later.
bool UICtrlPurchaseLoading::TakesLong() const {
  constexpr float kLong = 10;
  return m_TmpTimer >= kLong;
}

bool UICtrlPurchaseLoading::AndroidBackPressed() {
  // Until then the key does nothing; afterwards it does the same as GoOnBtn.
  if (TakesLong()) OnTimeOut();
  return true;
}

void UICtrlPurchaseLoading::Tick() {
  constexpr float m_OpenCBTime = 0.5f, m_OutTime = 90;
  constexpr float kDegreesEachStep = -5;
  if (uiview->Circle) {
    uiview->Circle->SetLocalRotation(uiview->Circle->LocalRotation() * engine::Quat::Turn(kDegreesEachStep));
  }
  m_TmpTimer += engine::Time::StepLength();
  // Three limits share this timer: the purchase starts at 0.5 seconds, the button shows from 10,
  // and at 90 the window gives up by itself.
  if (m_TmpTimer >= m_OutTime) return OnTimeOut();
  uiview->GoOnBtn.SetActive(TakesLong());
  // The order matters: the flag is set only once the half second is over. It then stays set, so a
  // timer that goes back to 0 as the player returns doesn't start the purchase twice.
  if (m_TmpTimer < m_OpenCBTime || std::exchange(m_isStarted, true) || !m_data.start) return;
  if (engine::Guarded("starting a purchase", m_data.start)) return;
  IAPManager::Instance().OnWaitTimedOut();  // it won't be answered
  OnColsePurchaseLoading("error");
}

// The answer may have got lost: the store is asked what has been paid.
void UICtrlPurchaseLoading::OnTimeOut() {
  IAPManager::Instance().OnWaitTimedOut();
  OnColsePurchaseLoading("timeout");
  // Opened before the store is asked, so that a quick answer finds the page there to close. The
  // "timeout" also chooses its words.
  UICtrlPurchaseFailed::OpenUI({.reason = PurchaseFailureReason::Unknown, .from = "timeout"});
  IAPManager::Instance().OnPause(false);  // what comes closes that page
}

void UICtrlPurchaseLoading::OnColsePurchaseLoading(std::string result) {
  // Filled before Destroy, so that OnEnd doesn't take it for a window that went without an answer
  // and end the wait again.
  m_CloseResult = std::move(result);
  Destroy();
}

void UICtrlPurchaseLoading::OnApplicationOutGame() {
  analytics::Report("WaitingPage_Stop", {{"waitingtime", std::to_string(int(m_TmpTimer * 1000))}});
}

// The player may have been away to pay.
void UICtrlPurchaseLoading::OnApplicationBackToGame() {
  // The whole wait begins anew: 10 seconds to the button, 90 to the end. The waitingtime in later
  // reports counts from here as well.
  m_TmpTimer = 0;
  analytics::Report("WaitingPage_Playing", {{"waitingpage_num", "2"}});
}

void UICtrlPurchaseLoading::OnEnd() {
  // Still empty when the window goes by another way than OnColsePurchaseLoading; the wait has to
  // be ended here then.
  if (m_CloseResult.empty()) {
    IAPManager::Instance().OnWaitTimedOut();
    m_CloseResult = "normal";
  }
  analytics::Report("WaitingPage_End",
                    {{"result", m_CloseResult}, {"waitingtime", std::to_string(int(m_TmpTimer * 1000))}});
}

// ---------------------------------------------------------------- how it went

void UICtrlPurchaseFailed::RegisterEvent() {
  AddEvent(event::OnColsePurchaseFail, On<&UICtrlPurchaseFailed::OnColsePurchaseFail>(this));
}

void UICtrlPurchaseFailed::OnShow() {
  struct Words {
    int title, text;
  };
  constexpr Words kCancelled{20684, 20685}, kFailed{20686, 20687}, kLate{914813, 914816};
  const bool isCancelled = m_data.reason == PurchaseFailureReason::UserCancelled;
  const bool mayStillBePaid =
      m_data.from == "timeout" || m_data.reason == PurchaseFailureReason::ExistingPurchasePending;
  // Unknown from "timeout" gives the late words, Unknown from "others" the failed ones. A
  // cancelled purchase has its own wherever it came from.
  const Words words = isCancelled ? kCancelled : mayStillBePaid ? kLate : kFailed;
  uiview->TitleTxt_simple->SetString(words.title);
  uiview->MTxt_simple->SetString(words.text);
  if (isCancelled) {
    analytics::Report("Purchase_Cancell_Page_Show");
  } else {
    analytics::Report("Purchase_Fail_Page_Show", {{"purchasefail_page_from", m_data.from}});
  }
}

void UICtrlPurchaseSuccess::OnShow() {
  constexpr int kThanksAudio = 914802;
  ShowWare();
  ShowGoods();
  ShowMoves();
  app::AudiosManager::Instance().PlayOneShot(kThanksAudio);
  analytics::Report("Purchase_Success_Page_Show");
}

void UICtrlPurchaseSuccess::OnEnd() { s_leftAt = engine::Time::Scaled(); }
bool UICtrlPurchaseSuccess::HasJustLeft() {
  constexpr double kSecondTap = 0.7;
  const double since = engine::Time::Scaled() - s_leftAt;
  // Left at 12.0, it is true at 12.5 and false at 12.8. A negative mark doesn't count, nor does
  // one that lies ahead of the clock.
  return s_leftAt >= 0 && since >= 0 && since < kSecondTap;
}

void UICtrlPurchaseSuccess::ShowWare() {
  // The ware's picture and name only stand in where there are no goods to show.
  const bool isShown = m_data.goods.empty();
  uiview->Bags.SetActive(isShown);
  uiview->WareName.SetActive(isShown && m_data.ware && m_data.ware->UINameTxtID > 0);
  if (!isShown || !m_data.ware) return;
  // Without an icon for this index the sprite stays as it was.
  if (auto picture = config::GameTable::IconTableAsset.GetIcon(m_data.ware->IconIndex))
    uiview->Bags->sprite = std::move(picture);
  uiview->WareName->SetString(m_data.ware->UINameTxtID);
}

// Many of them stand in two rows.
void UICtrlPurchaseSuccess::ShowGoods() {
  constexpr size_t kRow = 5;
  constexpr float kPlaces = 3.7f, kInTwoRows = 0.68f, kAlone = -260, kUpper = -176;
  const rewards::RewardList& goods = m_data.goods;
  const bool hasTwoRows = goods.size() > kRow;
  // Up to 5 stay in one row, and the second is empty and hidden. 7 make 4 above and 3 below, 6
  // make 3 and 3.
  const auto middle = goods.begin() + ptrdiff_t(hasTwoRows ? (goods.size() + 1) / 2 : goods.size());
  const float scale = hasTwoRows ? kInTwoRows : 1;
  const auto show = [scale](const ui::Part<rewards::GUIRewardsDisplay>& row, rewards::RewardList shown) {
    row.SetActive(!shown.empty());
    row->Config({.ItemAdjustScale = scale, .Places = kPlaces, .ShowPlusTag = false, .DoShowEffect = true})
        .Show(shown);
  };
  show(uiview->Goods, {goods.begin(), middle});
  show(uiview->MoreGoods, {middle, goods.end()});
  // A single row stands at -260; with two, the first moves up to -176 to make room.
  engine::RectTransform::Ensure(uiview->Goods->GetNode())
      .SetAnchoredPosition({0, hasTwoRows ? kUpper : kAlone});
}

// Those that a level has in reserve from before it began are no part of the purchase: it uses them up before it is short
// of any.
void UICtrlPurchaseSuccess::ShowMoves() {
  const level::LevelManager& level = level::LevelManager::Instance();
  // The map is tested first, so the limit is asked only while there is a level. With a move left,
  // or nothing in reserve, the part stays hidden.
  const bool hasRunOut = !level.Map().IsDestroyed() && level.CurrentLevelLimit() < 1;
  const int moves = hasRunOut ? level.PendingPreGameSteps : 0;
  uiview->Moves.SetActive(moves > 0);
  if (moves > 0) uiview->Moves->Get<level::AddFiveRewardItem>()->SetAddStep(moves);
}

}  // namespace shop
