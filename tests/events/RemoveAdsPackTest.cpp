// Who has seen adverts between levels is offered an end of them, and not once anything was bought.
#include "events/removeads/RemoveAdsPackManager.h"
#include "support/Purchases.h"
#include "support/TimedEvents.h"
#include "ui/popups/AutoPopUIManager.h"

namespace {

using namespace events;

// Checks when the offer to end the adverts may pop up and when it is withdrawn. No advert is
// played: the listeners of the mediation are told that an interstitial was displayed, and then the
// pack is asked its two questions, one for the popup and one for the icon. Both must turn to no
// once something has been bought.
struct RemoveAdsPackTest : tests::TimedEvents, tests::Purchases {
  RemoveAdsPackManager& pack = RemoveAdsPackManager::Instance();
  RemoveAdsPackTest() {
    Begin();
    Answer("paid");
  }
  void SeeAdverts(int count) {
    for (int i = 0; i < count; ++i)
      adverts::AdMediation::Tell(&adverts::AdMediationListener::OnAdDisplayed,
                                 adverts::ADTypeEnum::InterstitialAD, adverts::MediationAdInfo());
  }
  void Show() {
    ui::AutoPopUIManager::Instance().BeginVisit();  // he has come home
    pack.PurchasePopWindow();
    TimedEvents::Wait(1);
  }
};

TEST_F(RemoveAdsPackTest, ComesWithTheFirstAdvertAndOnLaterDaysAfterSome) {
  EXPECT_FALSE(pack.CheckPurchasePopWindow());
  SeeAdverts(1);
  EXPECT_TRUE(pack.CheckPurchasePopWindow());
  Show();
  Click("CloseBtn");
  SeeAdverts(5);
  EXPECT_FALSE(pack.CheckPurchasePopWindow()) << "not again on the same day";
  core::EventDispatcher::Notify(player::event::OnNewDay);
  // The five adverts of the day before don't bring it at once: after one today the answer is still
  // no, after two it is yes.
  SeeAdverts(1);
  EXPECT_FALSE(pack.CheckPurchasePopWindow());
  SeeAdverts(1);
  EXPECT_TRUE(pack.CheckPurchasePopWindow());
}

TEST_F(RemoveAdsPackTest, IsOverWithWhateverIsBought) {
  SeeAdverts(3);
  EXPECT_TRUE(pack.CheckIconActive());
  Buy(101);
  TimedEvents::Wait(2);
  EXPECT_FALSE(pack.CheckIconActive());
  EXPECT_FALSE(pack.CheckPurchasePopWindow());
}

}  // namespace
