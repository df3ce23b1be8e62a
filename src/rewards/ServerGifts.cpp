/*
 * Keeps a list of gifts in order of time and gives again what only another game's record lists.
 * GiveWhatIsOnlyIn decodes that record, passes over what Has finds or IsForgotten takes for
 * dropped, and sends the rest through Keep and SendReward. The time order matters, as Keep and
 * IsForgotten both take the first gift of a way for its oldest.
 */
#include "rewards/ServerGifts.h"

#include <algorithm>

#include "core/time/TimeUtils.h"
#include "rewards/RewardManager.h"

namespace rewards {

constexpr int kKept = 100;

void ServerGifts::Keep(ServerGift gift) {
  if (gift.time == 0) gift.time = core::TimeUtils::GetTotalSecondsFromAppTime();
  const auto list = gifts.Edit();
  if (std::ranges::count(*list, gift.way, &ServerGift::way) >= kKept)
    list->erase(std::ranges::find(*list, gift.way, &ServerGift::way));
  // Goes in before the first later gift, so equal times stay in order of arrival.
  const auto later = std::ranges::find_if(*list, [&](const auto& each) { return each.time > gift.time; });
  list->insert(later, std::move(gift));
}

bool ServerGifts::Has(const std::string& way, const std::string& id) const {
  return std::ranges::any_of(gifts.Get(),
                             [&](const ServerGift& each) { return each.way == way && each.id == id; });
}

bool ServerGifts::HasAny(const std::string& way) const {
  return std::ranges::count(gifts.Get(), way, &ServerGift::way) > 0;
}

// Older than the oldest of a full way: it may have been kept once and dropped since, so it isn't
// given again.
bool ServerGifts::IsForgotten(const ServerGift& gift) const {
  return std::ranges::count(gifts.Get(), gift.way, &ServerGift::way) >= kKept &&
         gift.time < std::ranges::find(gifts.Get(), gift.way, &ServerGift::way)->time;
}

void ServerGifts::GiveWhatIsOnlyIn(const std::string& record) {
  struct : storage::Record {
    storage::StorageValue<std::vector<ServerGift>> gifts{this, "gifts", 2};
  } other;
  other.Decode(record, storage::Form::Cloud);
  for (const ServerGift& gift : other.gifts.Get()) {
    if (Has(gift.way, gift.id) || IsForgotten(gift)) continue;
    Keep(gift);
    RewardManager::Instance().SendReward(gift.rewards, gift.way);
  }
}

}  // namespace rewards
