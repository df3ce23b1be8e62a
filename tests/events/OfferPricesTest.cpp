// The store tells its prices some time after the start. A page that is open by then asks for no other money than the store.
#include "activities/merge/pass/UICtrlMergePassMain.h"
#include "events/chaingift/NewChainGiftWindows.h"
#include "events/fourdaygift/FourDayGiftWindows.h"
#include "events/gifttrain/EverlastingTreasureWindows.h"
#include "events/savingpot/SavingPotWindows.h"
#include "shop/purchase/IAPManager.h"
#include "shop/wares/ShopManager.h"
#include "support/TimedEvents.h"

namespace {

using namespace events;

struct SlowEuroStore : shop::NoStore {
  shop::PhoneStoreListener* game = nullptr;
  std::vector<shop::ProductDefinition> products;
  void Connect(shop::PhoneStoreListener& listener) override {
    game = &listener;
    listener.OnStoreConnected();
  }
  void FetchProducts(const std::vector<shop::ProductDefinition>& wanted) override { products = wanted; }
  void Answer() {
    std::vector<shop::IAPProductInfo> infos;
    for (const shop::ProductDefinition& each : products) infos.push_back({each.Sku, "1,09 €", 1.09, "EUR"});
    game->OnProductsFetched(infos);
  }
};

struct OfferPricesTest : tests::TimedEvents {
  SlowEuroStore store;
  OfferPricesTest()
      : TimedEvents({"EverlastingTreasureTable", "FourDayGiftConfigTable", "NewChainGiftTierTable",
                     "SalesSKUTable", "SavingPotRankTable", "ShopTable"}) {
    shop::PhoneStore::SetCurrent(&store);
    shop::ShopManager::Instance().Init();
    shop::IAPManager::Instance().TryInitializePurchasing();
  }
  ~OfferPricesTest() override {
    shop::IAPManager::Instance().OnDestroy();
    shop::PhoneStore::SetCurrent(nullptr);
  }
  static std::string Dollars(const ui::IUICtrlBase& page) {
    std::string found;
    for (const auto* label : page.View()->GetNode().AllInChildren<engine::TextGraphic>(true)) {
      if (label->text->find('$') != std::string::npos) found += label->GetNode().Name() + " ";
    }
    return found;
  }
};

TEST_F(OfferPricesTest, AreThoseOfTheStore) {
  auto& path = NewChainGiftActivityData::Instance();
  path.price_tier = 1, path.current_rank = 4;
  user().EverlastingTreasureCurStage = 6;
  user().SavingPotCoinCount = 2000;  // with a discount
  activities::MergePassData::Instance().shopId =
      shop::ShopManager::Instance().LookUpByType(shop::EnStoreWaresType::MergePass).front()->ID;
  const std::vector<ui::IUICtrlBase*> pages{UICtrlNewChainGiftMain::OpenUI(), UICtrlFourDayGift::OpenUI(),
                                            UICtrlEverlastingTreasureNew::OpenUI(), UICtrlSavingPot::OpenUI(),
                                            activities::UICtrlMergePassMain::OpenUI()};
  for (const auto* page : pages) {
    ASSERT_TRUE(page);
    EXPECT_NE(Dollars(*page), "") << "until it is known";
  }
  store.Answer();
  for (const auto* page : pages) EXPECT_EQ(Dollars(*page), "");
}

}  // namespace
