/*
 * Keeps a list of adverts for each format and stamps them with the times at which they were shown,
 * clicked or rewarded. Each Set method looks the advert up by its info and adds a record when
 * there is none, so a later event still has a request id to carry. The clicked advert is also held
 * on its own, and its queue of clicks serves to tell how long the player was away.
 */
#include "adverts/recorder/TrackedAds.h"

#include "core/time/TimeUtils.h"
#include "core/utils/UniqueId.h"

namespace adverts::recorder {
namespace {

constexpr size_t kMostOfAFormat = 50;  // nobody says when a banner is over

// Holds a reference to info, so the predicate must not outlive it. Adverts equal in these four
// fields can't be told apart; the direction of the search decides which is taken.
auto IsSame(const MediationAdInfo& info) {
  return [&info](const AdHelperAdManager::Ad& ad) {
    const MediationAdInfo& other = ad->adInfo;
    return other.AdUnitIdentifier == info.AdUnitIdentifier &&
           other.NetworkPlacement == info.NetworkPlacement && other.NetworkName == info.NetworkName &&
           other.Revenue == info.Revenue;
  };
}

}  // namespace

int64_t Now() { return core::TimeUtils::GetTotalMillisecondsSince1970UTC(); }

std::string NewRequestId() {
  std::string id = core::NewUniqueId();
  std::erase(id, '-');
  return id;
}

int64_t WrapAd::MatchAdReturnDuration(int64_t jumpOutTime, int64_t returnTime) {
  constexpr int64_t kBefore = 2999, kAfter = 499;
  // Newest click first. With clicks at 10,000 and 12,000, a departure at 12,500 and a return at
  // 20,000, the second fits with a wait of 500, leaves the queue, and the answer is 8,000; the
  // first stays.
  for (size_t i = clickTimeQueue.size(); i-- > 0;) {
    const int64_t click = clickTimeQueue[i], wait = jumpOutTime - click;
    // The departure may be noted up to 499 ms before the click, hence the negative bound.
    if (wait < -kAfter || wait > kBefore) continue;
    clickTimeQueue.erase(clickTimeQueue.begin() + std::ptrdiff_t(i));
    return returnTime - click;
  }
  return -1;
}

AdHelperAdManager::Ad AdHelperAdManager::AddAd(const MediationAdInfo& info, AdFormat format, int64_t time,
                                               const char* buildFrom) {
  auto& ads = m_ads[format];
  // Only the list lets go of the oldest; whoever holds its pointer, such as m_lastClickAd, keeps
  // it alive.
  if (ads.size() >= kMostOfAFormat) ads.erase(ads.begin());
  ads.push_back(std::make_shared<WrapAd>());
  *ads.back() = {.adInfo = info, .adFormat = format, .loadedTime = time, .buildFrom = buildFrom};
  return ads.back();
}

AdHelperAdManager::Ad AdHelperAdManager::FindAd(const MediationAdInfo& info, AdFormat format) const {
  const auto all = m_ads.find(format);
  if (all == m_ads.end()) return nullptr;
  const auto found = std::find_if(all->second.rbegin(), all->second.rend(), IsSame(info));
  return found == all->second.rend() ? nullptr : *found;
}

void AdHelperAdManager::RemoveAd(const MediationAdInfo& info, AdFormat format) {
  auto& ads = m_ads[format];
  if (const auto found = std::ranges::find_if(ads, IsSame(info)); found != ads.end()) ads.erase(found);
}

AdHelperAdManager::Ad AdHelperAdManager::FindOrAdd(const MediationAdInfo& info, AdFormat format, int64_t time,
                                                   const char* buildFrom) {
  Ad ad = FindAd(info, format);
  return ad ? ad : AddAd(info, format, time, buildFrom);
}

AdHelperAdManager::Ad AdHelperAdManager::SetAdDisplayed(const MediationAdInfo& info, AdFormat format,
                                                        int64_t time) {
  Ad ad = FindOrAdd(info, format, time, "imp");
  ad->displayedTime = time;
  ad->adInfo = info;  // says now why it is shown
  return ad;
}

AdHelperAdManager::Ad AdHelperAdManager::SetAdClicked(const MediationAdInfo& info, AdFormat format,
                                                      int64_t time) {
  m_lastClickAd = FindOrAdd(info, format, time, "click");
  m_lastClickAd->clickedTime = time;
  m_lastClickAd->clickTimeQueue.push_back(time);
  // MatchAdReturnDuration relies on this order to try the latest click first.
  std::ranges::sort(m_lastClickAd->clickTimeQueue);  // the phone's clock may have gone back
  return m_lastClickAd;
}

AdHelperAdManager::Ad AdHelperAdManager::SetAdRewarded(const MediationAdInfo& info, AdFormat format,
                                                       int64_t time) {
  Ad ad = FindOrAdd(info, format, time, "reward");
  ad->rewardedTime = time;
  return ad;
}

}  // namespace adverts::recorder
