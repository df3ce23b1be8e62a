/*
 * Takes payments without money and keeps the orders in a book on disk, so that an unfinished
 * purchase survives the end of the program. Connect has to come first, as it sets the listener
 * that gets the answers. PurchaseProduct takes its outcome from m_script or, without a script,
 * from the player through Ask; both lead to Charge, which writes the order and tells the listener.
 * A paid order stays open until ConfirmPurchase closes it, and until then FetchPurchases reports
 * it again.
 */
#include "trial/TrialStore.h"

#include <algorithm>
#include <sstream>

#include "config/GameTable.h"
#include "core/utils/Texts.h"
#include "core/utils/UniqueId.h"
#include "engine/base/Format.h"
#include "engine/base/Guard.h"
#include "engine/base/JsonFields.h"
#include "engine/files/Files.h"
#include "shop/wares/StoreWaresInfo.h"
#include "ui/popups/UICtrlCommonConfirmTip.h"

namespace shop {
namespace {

constexpr float kAnswerTime = 0.3f;  // seconds, as a near server takes
constexpr int kTitleText = 914000, kQuestionText = 914001, kBuyText = 914002, kCancelText = 914003;

std::string BookPath() { return engine::Files::PersistentFolder() + "/trial_store.json"; }

IAPPurchaseInfo InfoOf(const TrialOrder& order) {
  return {order.Sku, order.Number, "receipt of " + order.Number};
}

// Goes from the ware to its product by SKUIndex and compares the SKU there. The first match wins,
// wares without a product row are passed over, and an unknown SKU gives null, which callers have
// to check.
const ShopTableData* WareBySku(const std::string& sku) {
  using namespace config::GameTable;
  for (const ShopTableData& ware : ShopTableAsset.Rows()) {
    const SalesSKUTableData* product = SalesSKUTableAsset.Lookup(ware.SKUIndex);
    if (product && product->SKU == sku) return &ware;
  }
  return nullptr;
}

// The store has a title for each product, also for those that the game shows without one.
std::string TitleOf(const ShopTableData& ware) {
  using Type = EnStoreWaresType;
  using config::GameTable::GetStr;
  if (ware.UINameTxtID > 0) return GetStr(ware.UINameTxtID);
  constexpr int kCoinsText = 961380;
  constexpr std::pair<Type, int> kTitles[] = {{Type::GiftBag, 961381},
                                              {Type::WeekPackage, 914902},
                                              {Type::SavingPotGiftBag, 914920},
                                              {Type::NewChainGift, 914945},
                                              {Type::FourDayGift, 914983},
                                              {Type::FogExplorationEnergyGiftbag, 919200},
                                              {Type::EverlastingTreasure, 919400}};
  // Coins are named by their amount, taken from the first coin item. Without such an item the
  // search goes on below, and ends at the ware's own name.
  if (ware.Type == Type::Coin)
    for (const rewards::RewardData& item : StoreWaresInfo(ware).Contents)
      if (item.IsCoin())
        return engine::FormatText(GetStr(kCoinsText), core::Utility::Number2Thousand(item.rewardNum));
  for (const auto& [type, title] : kTitles)
    if (type == ware.Type) return GetStr(title);
  return ware.Name;
}

// 4.99 becomes "$4.99", in keeping with the "USD" that FetchProducts reports.
std::string PriceOf(const ShopTableData& ware) { return engine::Format("${:.2f}", ware.DollarPrice); }

}  // namespace

TrialStore::TrialStore(const std::string& script) {
  std::istringstream words(script);
  for (std::string text; std::getline(words, text, ',');) {
    Outcome outcome;
    // "deferred 5" gives the word and 5 seconds. Blanks after a comma are skipped by the reading
    // itself.
    std::istringstream(text) >> outcome.word >> outcome.seconds;
    if (!outcome.word.empty()) m_script.push_back(outcome);
  }
  engine::Guarded("the trial store's book", [this] {
    // Read into a local first: if parsing throws halfway, m_book stays empty rather than half
    // filled.
    std::vector<TrialOrder> book;
    if (const auto kept = engine::Files::Read(BookPath())) engine::FromJson(engine::Json::Parse(*kept), book);
    m_book = std::move(book);
  });
}

void TrialStore::Use(const std::string& script) {
  static TrialStore store{script};
  SetCurrent(&store);
}

engine::Task<> TrialStore::Later(float seconds, Answer answer, engine::CancelToken) {
  co_await engine::Seconds(seconds);
  // Looked up after the wait, not before, so the answer goes to whoever listens by then, and is
  // dropped if nobody does.
  if (m_listener) answer(*m_listener);
}

// ---------------------------------------------------------------- the connection

bool TrialStore::IsOffline() {
  // Uses up an "offline" in front, unless it is the last word, and leaves other words for the
  // payment. With "offline, paid" Connect fails and the next purchase is paid; with "paid,
  // offline" Connect succeeds and the second purchase is refused.
  if (m_script.empty() || m_script.front().word != "offline") return false;
  if (m_script.size() > 1) m_script.pop_front();
  return true;
}

void TrialStore::Connect(PhoneStoreListener& listener) {
  m_listener = &listener;
  const bool isOffline = IsOffline();
  Tell(kAnswerTime, [isOffline](PhoneStoreListener& game) {
    isOffline ? game.OnStoreDisconnected("The store can't be reached.") : game.OnStoreConnected();
  });
}

void TrialStore::FetchProducts(const std::vector<ProductDefinition>& products) {
  std::vector<IAPProductInfo> infos;
  for (const ProductDefinition& product : products) {
    // Products that no ware sells are left out of the answer, without an error.
    if (const ShopTableData* ware = WareBySku(product.Sku)) {
      infos.push_back({product.Sku, PriceOf(*ware), ware->DollarPrice, "USD"});
    }
  }
  Tell(kAnswerTime, [infos = std::move(infos)](PhoneStoreListener& game) { game.OnProductsFetched(infos); });
}

void TrialStore::FetchPurchases() {
  std::vector<IAPPurchaseInfo> pending;
  for (const TrialOrder& order : m_book) {
    // Paid but not confirmed: the game hasn't finished with these, perhaps since an earlier run.
    if (order.State == TrialOrderState::Paid) pending.push_back(InfoOf(order));
    // The wait for a deferred order ends with the program, so it starts anew here with its full
    // seconds. If one is still running, the first to end makes the order Paid and the other finds
    // nothing to do.
    if (order.State == TrialOrderState::Deferred) AgreeTo(order);
  }
  Tell(kAnswerTime,
       [pending = std::move(pending)](PhoneStoreListener& game) { game.OnPurchasesFetched(pending); });
}

// ---------------------------------------------------------------- the book

void TrialStore::Save() { engine::Files::Write(BookPath(), engine::ToJson(m_book).Dump()); }

// The reference points into a vector and holds until the next order is written, so callers copy
// what they need at once.
TrialOrder& TrialStore::Write(const std::string& sku, TrialOrderState state, float seconds) {
  m_book.push_back({sku, "trial-" + core::NewUniqueId(), state, seconds});
  Save();
  return m_book.back();
}

void TrialStore::AgreeTo(const TrialOrder& order) {
  // Keeps the number, not the order: the book may have grown and moved its orders before the
  // seconds are over.
  Tell(order.Seconds, [this, number = order.Number](PhoneStoreListener& game) {
    for (TrialOrder& each : m_book) {
      // An order that is no longer deferred is passed over, so two waits for it can't report the
      // payment twice.
      if (each.Number != number || each.State != TrialOrderState::Deferred) continue;
      each.State = TrialOrderState::Paid;
      Save();
      return game.OnPurchasePending(InfoOf(each));
    }
  });
}

void TrialStore::ConfirmPurchase(const IAPPurchaseInfo& info) {
  const auto order = std::find_if(m_book.begin(), m_book.end(), [&](const TrialOrder& each) {
    // A refunded order counts as missing and can't be confirmed. One that is confirmed already
    // passes again with the same answer.
    return each.Number == info.TransactionId && each.State != TrialOrderState::Refunded;
  });
  if (order == m_book.end()) {
    return Tell(0,
                [info](PhoneStoreListener& game) { game.OnConfirmFailed(info, "There is no such order."); });
  }
  order->State = TrialOrderState::Confirmed;
  Save();
  Tell(0, [info](PhoneStoreListener& game) { game.OnPurchaseConfirmed(info); });
}

// ---------------------------------------------------------------- a payment

void TrialStore::PurchaseProduct(const std::string& sku) {
  using Reason = PurchaseFailureReason;
  const auto refuse = [this, sku](Reason reason) {
    Tell(0, [=](PhoneStoreListener& game) { game.OnPurchaseFailed({.Sku = sku}, reason); });
  };
  // Checked before the script, so a refused second purchase uses up no word. Confirmed and
  // refunded orders don't block, and the same product can be bought again.
  const bool isOpen = std::any_of(m_book.begin(), m_book.end(), [&](const TrialOrder& each) {
    return each.Sku == sku &&
           (each.State == TrialOrderState::Deferred || each.State == TrialOrderState::Paid);
  });
  if (isOpen) return refuse(Reason::ExistingPurchasePending);
  // Has to come before the script is read below, or "offline" would reach Charge, which treats
  // words it doesn't know as paid.
  if (IsOffline()) return refuse(Reason::StoreNotConnected);
  if (!m_script.empty()) {
    const Outcome outcome = m_script.front();
    if (m_script.size() > 1) m_script.pop_front();
    return Charge(sku, outcome);
  }
  Ask(sku);
}

void TrialStore::Ask(const std::string& sku) {
  const ShopTableData* ware = WareBySku(sku);
  // Each way out of the question ends here, so the game hears of a result also when the window is
  // closed, can't open, or the SKU is unknown.
  const auto answer = [this, sku](const char* word) { Charge(sku, {word}); };
  if (!ware) return answer("cancelled");
  ui::UICommonConfirmTipData question{.Title = kTitleText, .YesStrId = kBuyText, .NoStrId = kCancelText};
  question.ContentStr =
      engine::FormatText(config::GameTable::GetStr(kQuestionText), TitleOf(*ware), PriceOf(*ware));
  question.YesAction = [=] { answer("paid"); };
  question.NoAction = [=] { answer("cancelled"); };
  question.CloseActiion = [=](const std::string&) { answer("cancelled"); };
  if (!ui::UICtrlCommonConfirmTip::OpenUI(question)) answer("cancelled");
}

void TrialStore::Charge(const std::string& sku, const Outcome& outcome) {
  using State = TrialOrderState;
  const std::string& word = outcome.word;
  const auto refuse = [&](PurchaseFailureReason reason) {
    Tell(kAnswerTime, [=](PhoneStoreListener& game) { game.OnPurchaseFailed({.Sku = sku}, reason); });
  };
  if (word == "declined") return refuse(PurchaseFailureReason::PaymentDeclined);
  if (word == "cancelled") return refuse(PurchaseFailureReason::UserCancelled);
  // The order goes into the book as refunded before the game hears that it is missing, so a later
  // attempt to confirm it fails.
  if (word == "refunded") {
    Write(sku, State::Refunded);
    return refuse(PurchaseFailureReason::PurchaseMissing);
  }
  if (word == "deferred") {
    // A copy, as the book may change later. "deferred 5" tells the game at once that the payment
    // is put off, and AgreeTo reports it as paid after 5 seconds.
    const TrialOrder order = Write(sku, State::Deferred, outcome.seconds);
    Tell(0, [info = InfoOf(order)](PhoneStoreListener& game) { game.OnPurchaseDeferred(info); });
    return AgreeTo(order);
  }
  // From here on the order is in the book as paid, whatever the game hears. After "silent" and
  // "broken" it is still open: another purchase of the product is refused as pending, and the next
  // FetchPurchases delivers it.
  const IAPPurchaseInfo info = InfoOf(Write(sku, State::Paid));
  if (word == "silent") return;
  if (word == "broken") return refuse(PurchaseFailureReason::Unknown);
  const auto pay = [info](PhoneStoreListener& game) { game.OnPurchasePending(info); };
  // Reports the payment after 0.3 seconds, or later if the script says so. "twice" without seconds
  // reports the same order at 0.3 and again at 0.6, so the game has to recognise it by its number.
  Tell(std::max(kAnswerTime, outcome.seconds), pay);
  if (word == "twice") Tell(2 * kAnswerTime, pay);
}

}  // namespace shop
