#include "core/Register.h"
#include "adverts/ADProxy.h"
#include "adverts/Adverts.h"
#include "adverts/CommonADRewardChange.h"
#include "adverts/DeviceInfoTable.h"
#include "adverts/PurchaseTestManager.h"
#include "adverts/trial/UICtrlAdConsent.h"
#include "adverts/trial/UICtrlHouseFilm.h"
#include "adverts/UICtrlADState.h"
#include "app/device/Platform.h"
#include "config/RemoteConfig.h"
#include "config/TableFormat.h"
#include "core/Answers.h"
#include "level/windows/end/AddMovesManager.h"
#include "net/offline/NetWorkImprovementManager.h"
#include "player/User.h"
#include "records/RemoteConfig.pb.h"
#include "ui/core/WindowList.h"

namespace adverts {
namespace {

// A booster for a film, before a level.
bool IsFreeBoosterOffered() {
  const auto* remote = config::RemoteConfig::Instance().Data();
  return remote && remote->boosterpreadswitch() &&
         player::User::Instance().MaxLevel >= remote->boosterpregameadopenlevel() &&
         (remote->boosterpreadnewtype() || ADProxy::Instance().IsHaveAndEffectiveRewardVideo());
}

bool IsOfferedAt(std::string_view place) {
  const PurchaseTestManager& rules = PurchaseTestManager::Instance();
  if (place == place::AddSteps) return rules.CheckAddFiveAdRealSwitch();
  if (place == place::ExtraMoves) {
    return rules.CheckExtraMoveAdRealSwitch() && level::AddMovesManager::Instance().HasOfferBefore();
  }
  return rules.CheckOtherAdRealSwitch() && (place != place::FreeBooster || IsFreeBoosterOffered());
}

struct ForGame : Adverts {
  // A button that can't lead anywhere isn't shown.
  bool IsOffered(std::string_view place) override {
    return (app::Platform::Instance().NetworkState() ? ADProxy::Instance().IsActive() : IsReady()) &&
           IsOfferedAt(place);
  }
  int LeftToday(std::string_view place) override {
    const PurchaseTestManager& rules = PurchaseTestManager::Instance();
    return place == place::AddSteps     ? rules.GetAddFiveDailyTimes()
           : place == place::ExtraMoves ? rules.GetExtraMoveDailyTimes()
                                        : -1;
  }
  void Preload() override { ADProxy::Instance().RequestRewardVideo(); }
  bool IsReady() override { return ADProxy::Instance().IsHaveAndEffectiveRewardVideo(); }
  // Online, one will come.
  bool Check() override {
    if (IsReady() || app::Platform::Instance().NetworkState()) return true;
    net::NetWorkImprovementManager::OpenConnectionLostUI(false, "advert");
    return false;
  }
  void Show(std::string_view place, std::function<void(bool)> answer) override {
    ADProxy::Instance().ShowRewardVideo(std::string(place), AdvertAnswer(std::move(answer)));
  }

  void PreloadPage(std::string_view place) override {
    place == place::LevelStart ? ADProxy::Instance().CheckRequestInterstitialAd()
                               : ADProxy::Instance().TryRequestInterstitialAd();
  }
  void ShowPage(std::string_view place, std::function<void()> then) override {
    ADProxy::Instance().TryShowInterstitialAd(std::string(place),
                                              AdvertAnswer([then = std::move(then)](bool) { then(); }));
  }
};

}  // namespace

const core::Registration<core::Answers> s_answers([](core::Answers& answers) { answers.Add<ForGame>(); });

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("DeviceInfoTable", config::GameTable::DeviceInfoTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlAdConsent>();
  windows.Add<UICtrlADState>();
  windows.Add<UICtrlHouseFilm>();
});

const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  components.Add<CommonADRewardChange>("CommonADRewardChange");
});

}  // namespace adverts
