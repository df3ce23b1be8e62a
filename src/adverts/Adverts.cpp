/*
 * Passes the game's requests for films and pages on to ADProxy, and asks PurchaseTestManager
 * whether this player may have a film at a given place. Places are told apart by comparing names,
 * so a name that matches no special case follows the general rule. Nothing is kept here between
 * calls: readiness, limits and the answer to a film all live in the classes it calls.
 */
#include "adverts/Adverts.h"

#include "adverts/ADProxy.h"
#include "adverts/PurchaseTestManager.h"
#include "app/device/Platform.h"
#include "config/RemoteConfig.h"
#include "level/windows/end/AddMovesManager.h"
#include "net/offline/NetWorkImprovementManager.h"
#include "player/User.h"
#include "records/RemoteConfig.pb.h"

namespace adverts {

// A booster for a film, before a level.
static bool IsFreeBoosterOffered() {
  // Without a remote configuration there is no offer. Under boosterpreadnewtype a film need not be
  // loaded yet, otherwise one has to be ready now.
  const auto* remote = config::RemoteConfig::Instance().Data();
  return remote && remote->boosterpreadswitch() &&
         player::User::Instance().MaxLevel >= remote->boosterpregameadopenlevel() &&
         (remote->boosterpreadnewtype() || ADProxy::Instance().IsHaveAndEffectiveRewardVideo());
}

static bool IsOfferedAt(std::string_view place) {
  const PurchaseTestManager& rules = PurchaseTestManager::Instance();
  if (place == place::AddSteps) return rules.CheckAddFiveAdRealSwitch();
  // The rule alone isn't enough here: AddMovesManager must have an offer too.
  if (place == place::ExtraMoves) {
    return rules.CheckExtraMoveAdRealSwitch() && level::AddMovesManager::Instance().HasOfferBefore();
  }
  return rules.CheckOtherAdRealSwitch() && (place != place::FreeBooster || IsFreeBoosterOffered());
}

// ---------------------------------------------------------------- films

// A button that can't lead anywhere isn't shown.
bool Adverts::IsOffered(std::string_view place) {
  // Online an active proxy is enough, as a film can still load. Offline only a film that is
  // already there counts.
  return (app::Platform::Instance().NetworkState() ? ADProxy::Instance().IsActive() : IsReady()) &&
         IsOfferedAt(place);
}

int Adverts::LeftToday(std::string_view place) {
  if (!PurchaseTestManager::GetPurchaseModeRewardSwitch()) return -1;  // only who has paid has a limit
  const PurchaseTestManager& rules = PurchaseTestManager::Instance();
  return place == place::AddSteps     ? rules.GetAddFiveDailyTimes()
         : place == place::ExtraMoves ? rules.GetExtraMoveDailyTimes()
                                      : -1;
}

void Adverts::Preload() { ADProxy::Instance().RequestRewardVideo(); }
bool Adverts::IsReady() { return ADProxy::Instance().IsHaveAndEffectiveRewardVideo(); }

// Online, one will come.
bool Adverts::Check() {
  // True online doesn't mean that a film is loaded, so ask IsReady where that matters.
  if (IsReady() || app::Platform::Instance().NetworkState()) return true;
  net::NetWorkImprovementManager::OpenConnectionLostUI(false, "advert");
  return false;
}

void Adverts::Show(std::string_view place, std::function<void(bool)> answer) {
  ADProxy::Instance().ShowRewardVideo({std::string(place)}, AdvertAnswer(std::move(answer)));
}
void Adverts::ShowToDouble(std::string_view place, std::function<void(bool)> answer) {
  ADProxy::Instance().ShowRewardVideo({std::string(place), true}, AdvertAnswer(std::move(answer)));
}

// ---------------------------------------------------------------- pages

void Adverts::PreloadPage(std::string_view place) {
  // The start of a level has its own request in ADProxy, every other place shares the second one.
  place == place::LevelStart ? ADProxy::Instance().CheckRequestInterstitialAd()
                             : ADProxy::Instance().TryRequestInterstitialAd();
}

void Adverts::ShowPage(std::string_view place, std::function<void()> then) {
  // The page's result is dropped, since the game goes on either way. An empty function must not be
  // passed, as it is called unchecked.
  ADProxy::Instance().TryShowInterstitialAd(std::string(place),
                                            AdvertAnswer([then = std::move(then)](bool) { then(); }));
}

}  // namespace adverts
