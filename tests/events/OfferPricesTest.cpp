// The store tells its prices some time after the start. A page that is open by then asks for no other money than the store.
#include "activities/merge/pass/UICtrlMergePassMain.h"
#include "events/chaingift/NewChainGiftWindows.h"
#include "events/fourdaygift/FourDayGiftWindows.h"
#include "events/gifttrain/EverlastingTreasureWindows.h"
#include "events/savingpot/SavingPotWindows.h"
#include "shop/page/UICtrlStore.h"
#include "shop/purchase/IAPManager.h"
#include "shop/wares/ShopManager.h"
#include "support/TimedEvents.h"

namespace {

using namespace events;

// A store that connects at once but only notes which products are wanted. Their prices come when a
// test calls Answer(), the same for each product. `game` is set in Connect(), so Answer() can be
// called only after purchasing was initialised.
struct SlowStore : shop::NoStore {
  shop::PhoneStoreListener* game = nullptr;
  std::vector<shop::ProductDefinition> products;
  void Connect(shop::PhoneStoreListener& listener) override {
    game = &listener;
    listener.OnStoreConnected();
  }
  void FetchProducts(const std::vector<shop::ProductDefinition>& wanted) override { products = wanted; }
  void Answer(const char* price, double value, const char* currency) {
    std::vector<shop::IAPProductInfo> infos;
    for (const shop::ProductDefinition& each : products) infos.push_back({each.Sku, price, value, currency});
    game->OnProductsFetched(infos);
  }
};

struct OfferPricesTest : tests::TimedEvents {
  SlowStore store;
  OfferPricesTest()
      : TimedEvents({"EverlastingTreasureTable", "FourDayGiftConfigTable", "NewChainGiftTierTable",
                     "SalesSKUTable", "SavingPotRankTable", "ShopTable"}) {
    // The store must be the current one before purchasing is initialised, because that is when it
    // is connected to.
    shop::PhoneStore::SetCurrent(&store);
    shop::ShopManager::Instance().Init();
    shop::IAPManager::Instance().TryInitializePurchasing();
  }
  // Purchasing is shut down while the store still exists and is still the current one. The member
  // `store` goes only after this body.
  ~OfferPricesTest() override {
    shop::IAPManager::Instance().OnDestroy();
    shop::PhoneStore::SetCurrent(nullptr);
  }
  // The saved values are set before the pages open, so that each has an offer to show. The pass
  // takes the first ware of its type, and there must be at least one.
  std::vector<ui::IUICtrlBase*> OpenPages() {
    auto& path = NewChainGiftActivityData::Instance();
    path.price_tier = 1, path.current_rank = 4;
    user().EverlastingTreasureCurStage = 6;
    user().SavingPotCoinCount = 2000;  // with a discount
    activities::MergePassData::Instance().shopId =
        shop::ShopManager::Instance().LookUpByType(shop::EnStoreWaresType::MergePass).front()->ID;
    return {UICtrlNewChainGiftMain::OpenUI(), UICtrlFourDayGift::OpenUI(),
            UICtrlEverlastingTreasureNew::OpenUI(), UICtrlSavingPot::OpenUI(),
            activities::UICtrlMergePassMain::OpenUI()};
  }
  // Picks the labels by the currency in their text, so a price is found wherever it stands on the
  // page. The pointers belong to the page and are good only as long as it is.
  static std::vector<engine::TextGraphic*> Prices(const ui::IUICtrlBase& page, const char* currency) {
    auto labels = page.View()->GetNode().AllInChildren<engine::TextGraphic>(true);
    std::erase_if(labels,
                  [=](const auto* label) { return label->text->find(currency) == std::string::npos; });
    return labels;
  }
};

TEST_F(OfferPricesTest, AreThoseOfTheStore) {
  const auto pages = OpenPages();
  for (const auto* page : pages) {
    ASSERT_TRUE(page);
    // Before the answer the prices are in dollars. The store then answers in euros, so a dollar
    // sign that is left marks a label that wasn't renewed, and the failure names it.
    EXPECT_FALSE(Prices(*page, "$").empty()) << "until it is known";
  }
  store.Answer("1,09 €", 1.09, "EUR");
  for (const auto* page : pages)
    for (const auto* label : Prices(*page, "$")) ADD_FAILURE() << label->GetNode().Name();
}

TEST_F(OfferPricesTest, LongOnesStayOnTheirButtons) {
  auto pages = OpenPages();
  pages.push_back(shop::UICtrlStore::OpenUI());
  store.Answer("COP 419.900,00", 419900, "COP");
  // The labels are measured a second after the answer. The text may be wider than its box by 1 at
  // most.
  TimedEvents::Wait(1);
  for (const auto* page : pages) {
    ASSERT_TRUE(page);
    const auto prices = Prices(*page, "COP");
    EXPECT_FALSE(prices.empty());
    for (auto* label : prices)
      EXPECT_LE(label->Block().Bounds().width, label->Block().Box().width + 1) << label->GetNode().Name();
  }
}

}  // namespace
