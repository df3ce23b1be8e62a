/*
 * Keeps a label at the player's stock of one currency. Two events feed it: a changed stock is read
 * anew by ShowStock, while rewards in flight send the number to show straight to ShowCount.
 */
#include "rewards/ui/CurrencyText.h"

#include "core/utils/Texts.h"
#include "player/User.h"
#include "player/UserEvents.h"
#include "rewards/flight/RewardMoveManager.h"
#include "ui/widgets/text/SimpleTextMeshPro.h"

namespace rewards {

using core::EventDispatcher;
using engine::On;

void CurrencyText::OnEnabled() {
  const bool isCoin = Currency == ItemType::Coin;
  EventDispatcher::AddListener(isCoin ? player::event::GemChange : player::event::MiniBuildCurrencyChange,
                               On<&CurrencyText::ShowStock>(this));
  EventDispatcher::AddListener(isCoin ? event::OnRefreshCoinCount : event::OnRefreshMiniBuildCount,
                               On<&CurrencyText::ShowCount>(this));
  ShowStock();
}

// Must choose the same events as OnEnabled, so Currency may not change in between, or the old
// listeners would stay.
void CurrencyText::OnDisabled() {
  const bool isCoin = Currency == ItemType::Coin;
  EventDispatcher::RemoveListener(isCoin ? player::event::GemChange : player::event::MiniBuildCurrencyChange,
                                  On<&CurrencyText::ShowStock>(this));
  EventDispatcher::RemoveListener(isCoin ? event::OnRefreshCoinCount : event::OnRefreshMiniBuildCount,
                                  On<&CurrencyText::ShowCount>(this));
}

// Adds what has landed to the stock: 1200 with 50 landed shows 1250. Any currency but Coin reads
// the other stock.
void CurrencyText::ShowStock() {
  const player::User& user = player::User::Instance();
  const int stock = Currency == ItemType::Coin ? user.Gems : user.MiniBuildCurrencyCount;
  ShowCount(stock + RewardMoveManager::Instance().LandedOf(Currency));
}

void CurrencyText::ShowCount(int count) {
  if (auto* label = GetNode().GetInChildren<ui::SimpleTextMeshPro>(true)) {
    label->SetString(core::Utility::Number2Thousand(count));
  }
}

}  // namespace rewards
