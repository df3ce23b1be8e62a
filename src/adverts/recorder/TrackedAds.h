#pragma once
// The adverts that were loaded and aren't over yet, each with its times: all that is recorded of one carries the
// same id.
#include <map>
#include <memory>

#include "adverts/AdMediation.h"

namespace adverts::recorder {

NAMED_ENUM(AdFormat, int, interstitial, banner, mrec, native, rewardedvideo, splash)

int64_t Now();  // Unix time in milliseconds
std::string NewRequestId();

struct WrapAd {
  MediationAdInfo adInfo;
  AdFormat adFormat{};
  std::string requestId = NewRequestId();
  int64_t loadedTime = 0, displayedTime = 0, clickedTime = 0, rewardedTime = 0;
  int64_t AdReturnDuration = 0;         // from the click until the player was back
  std::vector<int64_t> clickTimeQueue;  // that nobody has come back from, the earliest first
  const char* buildFrom = "load";       // what was heard of it first

  // The player left the game about when he clicked, and is back now: how long it took, or -1. A click counts once.
  int64_t MatchAdReturnDuration(int64_t jumpOutTime, int64_t returnTime);
};

class AdHelperAdManager {
 public:
  using Ad = std::shared_ptr<WrapAd>;
  Ad AddAd(const MediationAdInfo& info, AdFormat format, int64_t time, const char* buildFrom = "load");
  Ad FindAd(const MediationAdInfo& info, AdFormat format) const;  // the newest of equal ones; null: none
  void RemoveAd(const MediationAdInfo& info, AdFormat format);    // the oldest
  // These are heard of, too, when nobody has seen them load.
  Ad SetAdDisplayed(const MediationAdInfo& info, AdFormat format, int64_t time);
  Ad SetAdClicked(const MediationAdInfo& info, AdFormat format, int64_t time);
  Ad SetAdRewarded(const MediationAdInfo& info, AdFormat format, int64_t time);
  const Ad& FindClickedAd() const { return m_lastClickAd; }
  void RemoveClickedAd() { m_lastClickAd = nullptr; }

 private:
  Ad FindOrAdd(const MediationAdInfo& info, AdFormat format, int64_t time, const char* buildFrom);
  std::map<AdFormat, std::vector<Ad>> m_ads;  // in the order in which they came
  Ad m_lastClickAd;
};

}  // namespace adverts::recorder
