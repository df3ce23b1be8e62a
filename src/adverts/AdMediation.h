#pragma once
// The service that gets films and pages from the networks that sell them. The phone's own layer hands one in
// before the game starts; on a desktop a trial network plays house films in its place (TrialAds.h). Without one
// nothing is ever to be had. The game asks Adverts.h, not this.
//
// All answers come to the listeners, on the main thread. They may come late, twice or never.
//
//   struct Recorder : adverts::AdMediationListener {
//     void OnAdDisplayed(ADTypeEnum type, const MediationAdInfo& ad) override { ... }
//   };
//   AdMediation::Listen(recorder);
#include <algorithm>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "core/NamedEnum.h"
#include "core/OutsideService.h"
#include "engine/base/Guard.h"

namespace adverts {

// Films are watched for a reward, interstitials are pages between two others. There are no banners.
NAMED_ENUM(ADTypeEnum, int, RewardAD, InterstitialAD, BannerAD)

// What one network answered when an advert was asked for.
struct MediationNetworkResponse {
  int LoadState = 0;  // 0 not asked, 1 loaded, else failed
  std::string Name, AdapterVersion;
  std::map<std::string, std::string> Credentials;
  int64_t LatencyMillis = 0;
  std::string ErrorCode, ErrorMessage;  // its name: "NoFill"
};

// An advert that was loaded.
struct MediationAdInfo {
  std::string AdUnitIdentifier, AdFormat, NetworkName, NetworkPlacement;
  std::string Placement;  // why it is shown; known then
  std::string CreativeIdentifier;
  double Revenue = 0;  // US dollars, for showing it this once
  std::vector<MediationNetworkResponse> Waterfall;
};

struct MediationErrorInfo {
  std::string Code, Message;
  std::vector<MediationNetworkResponse> Waterfall;
};

class AdMediationListener {
 public:
  virtual ~AdMediationListener() = default;
  virtual void OnAdLoaded(ADTypeEnum, const MediationAdInfo&) {}
  virtual void OnAdLoadFailed(ADTypeEnum, const std::string& /*unit*/, const MediationErrorInfo&) {}
  virtual void OnAdDisplayed(ADTypeEnum, const MediationAdInfo&) {}
  virtual void OnAdDisplayFailed(ADTypeEnum, const MediationAdInfo&, const MediationErrorInfo&) {}
  virtual void OnAdClicked(ADTypeEnum, const MediationAdInfo&) {}
  virtual void OnAdReceivedReward(ADTypeEnum, const MediationAdInfo&) {}  // it was watched to its end
  virtual void OnAdHidden(ADTypeEnum, const MediationAdInfo&) {}
  virtual void OnAdRevenuePaid(ADTypeEnum, const MediationAdInfo&) {}
};

class AdMediation : public core::OutsideService<AdMediation, class NoAdMediation> {
 public:
  // --- start ---
  // Whether the networks may know who the player is. Told before the start, and when he changes his mind.
  virtual void SetHasUserConsent(bool hasConsent) = 0;
  virtual void SetExtraParameter(const std::string& key, const std::string& value) = 0;
  // Asks the player first, when "consent_flow_enabled" is "True", what the networks may know of him.
  virtual void Initialize(const std::vector<std::string>& units, std::function<void()> then) = 0;
  virtual void ShowConsentFlow(std::function<void()> then) = 0;  // again
  virtual bool IsAskingForConsent() = 0;                         // its page covers the screen
  // His answer, with a sign for each purpose, "1" for those that he agrees to; empty when he wasn't asked.
  virtual std::string PurposeConsents() = 0;
  virtual std::optional<bool> AdditionalConsent(int provider) = 0;
  virtual void SetLimitedDataUse(bool isLimited) = 0;  // of the social network's adverts
  virtual std::string CountryCode() = 0;

  // --- adverts ---
  virtual void Load(ADTypeEnum type, const std::string& unit) = 0;
  virtual bool IsReady(ADTypeEnum type, const std::string& unit) = 0;
  virtual void Show(ADTypeEnum type, const std::string& unit, const std::string& placement) = 0;
  virtual void SetAdExtraParameter(ADTypeEnum type, const std::string& unit, const std::string& key,
                                   const std::string& value) = 0;

  // --- what the networks are told of the player's way ---
  using Values = std::map<std::string, std::string>;
  virtual void TrackEvent(const std::string& name, const Values& values = {}) = 0;
  virtual void SetUserValue(const std::string& json) = 0;  // one of them bids by it

  static void Listen(AdMediationListener& listener) { Listeners().push_back(&listener); }
  // By whoever stands behind the service: Tell(&AdMediationListener::OnAdHidden, type, ad).
  template <class... Params, class... Args>
  static void Tell(void (AdMediationListener::*event)(Params...), const Args&... args) {
    for (AdMediationListener* listener : std::vector(Listeners())) {
      engine::Guarded("an advert's listener", [&] { (listener->*event)(args...); });
    }
  }

 private:
  static std::vector<AdMediationListener*>& Listeners() {
    static std::vector<AdMediationListener*> listeners;
    return listeners;
  }
};

// Nothing is ever to be had.
class NoAdMediation : public AdMediation {
 public:
  void SetHasUserConsent(bool) override {}
  void SetExtraParameter(const std::string&, const std::string&) override {}
  void Initialize(const std::vector<std::string>&, std::function<void()>) override {}
  void ShowConsentFlow(std::function<void()> then) override { then(); }
  bool IsAskingForConsent() override { return false; }
  std::string PurposeConsents() override { return {}; }
  std::optional<bool> AdditionalConsent(int) override { return {}; }
  void SetLimitedDataUse(bool) override {}
  std::string CountryCode() override { return {}; }
  void Load(ADTypeEnum, const std::string&) override {}
  bool IsReady(ADTypeEnum, const std::string&) override { return false; }
  void Show(ADTypeEnum, const std::string&, const std::string&) override {}
  void SetAdExtraParameter(ADTypeEnum, const std::string&, const std::string&, const std::string&) override {}
  void TrackEvent(const std::string&, const Values&) override {}
  void SetUserValue(const std::string&) override {}
};

}  // namespace adverts
