#pragma once
// Stands in for the phone's store where there is none: nothing is charged, all else goes as there. Its orders lie
// in a file of its own, as a store keeps them on its side: what was paid and not confirmed comes again at the
// next start.
//
// A sheet asks whether to buy. `--store "paid, deferred 20, silent"` answers in its place, payment after payment;
// the last word goes on for all that follow:
//
//   paid         twice (the answer comes a second time)      slow 5 (after so many seconds)
//   declined     cancelled (by the player)                   refunded (and the money taken back before the answer)
//   deferred 20  (somebody else agrees after so many seconds) silent (paid, but the answer is lost until a new start)
//   offline      (the store can't be reached this time)      broken (paid, and an error is told)
#include <array>
#include <deque>
#include <functional>

#include "engine/base/Fields.h"
#include "engine/loop/Task.h"
#include "shop/purchase/PhoneStore.h"

namespace shop {

enum class TrialOrderState { Deferred, Paid, Confirmed, Refunded };
constexpr auto EnumNames(TrialOrderState) { return std::array{"Deferred", "Paid", "Confirmed", "Refunded"}; }

struct TrialOrder {
  std::string Sku, Number;
  TrialOrderState State = TrialOrderState::Paid;
  float Seconds = 0;  // until it is paid, where somebody else has to agree
  FIELDS(Sku, Number, State, Seconds)
};

class TrialStore : public PhoneStore {
 public:
  explicit TrialStore(const std::string& script = {});
  static void Use(const std::string& script);  // for the rest of this run
  const std::vector<TrialOrder>& Book() const { return m_book; }

  void Connect(PhoneStoreListener& listener) override;
  void Disconnect() override { m_listener = nullptr; }
  void SetAccount(const std::string&, const std::string&) override {}  // it sells to whoever plays
  void FetchProducts(const std::vector<ProductDefinition>& products) override;
  void PurchaseProduct(const std::string& sku) override;
  void ConfirmPurchase(const IAPPurchaseInfo& order) override;
  void FetchPurchases() override;

 private:
  struct Outcome {
    std::string word;
    float seconds = 0;
  };
  using Answer = std::function<void(PhoneStoreListener&)>;
  bool IsOffline();
  void Ask(const std::string& sku);  // the player
  void Charge(const std::string& sku, const Outcome& outcome);
  TrialOrder& Write(const std::string& sku, TrialOrderState state, float seconds = 0);
  void Save();
  void AgreeTo(const TrialOrder& order);
  engine::Task<> Later(float seconds, Answer answer, engine::CancelToken life);
  void Tell(float seconds, Answer answer) { Later(seconds, std::move(answer), m_life.Token()).Start(); }

  std::deque<Outcome> m_script;
  std::vector<TrialOrder> m_book;
  PhoneStoreListener* m_listener = nullptr;
  engine::CancelSource m_life;
};

}  // namespace shop
