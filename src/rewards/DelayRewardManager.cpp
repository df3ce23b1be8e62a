#include "rewards/DelayRewardManager.h"

#include <algorithm>
#include <numeric>
#include <set>

#include "core/DebugView.h"
#include "engine/base/Format.h"
#include "engine/base/JsonFields.h"
#include "engine/files/Preferences.h"
#include "player/User.h"
#include "rewards/RewardManager.h"
#include "storage/StorageManager.h"

namespace rewards {

using player::User;

// ---------------------------------------------------------------- the box on the disk

void DelayRewardManager::Store() {
  User::Instance().UserDelayRewardFormatStr = m_box.empty() ? std::string() : engine::ToJson(m_box).Dump();
}

static std::vector<DelayRewardData> Parse(const std::string& text) {
  engine::Json json = engine::Json::Parse(text);
  engine::Json::Array entries;
  for (engine::Json entry : json.Items()) {
    if (entry["FromWay"].IsNull()) entry.Remove("FromWay");
    entries.push_back(std::move(entry));
  }
  std::vector<DelayRewardData> box;
  if (!json.IsArray()) engine::FailField(json, "a list was expected");
  engine::FromJson(engine::Json(std::move(entries)), box);
  return box;
}

// A text that can't be read is set aside: what it says may still be found out.
void DelayRewardManager::Load() {
  constexpr char kUnreadable[] = "s_UserDelayRewardFormatStr_unreadable";
  const std::string text = User::Instance().UserDelayRewardFormatStr;
  m_box.clear();
  if (text.empty()) return;
  try {
    m_box = Parse(text);
  } catch (const engine::JsonError& e) {
    core::DebugView::Assert(
        engine::Format("DelayBox ParseError : oriStr = [{0}], UserUUID = [{1}], Message = [{2}]", text,
                       User::Instance().PseudoID(), e.what()));
    const std::string before = engine::Preferences::GetString(kUnreadable);
    engine::Preferences::SetString(kUnreadable, before.empty() ? text : before + "\n" + text);
    Store();
  }
}

// ---------------------------------------------------------------- parking

void DelayRewardManager::AddDelayReward(DelayRewardData reward, bool isTryMerge) {
  if (isTryMerge) {
    const auto same = std::find_if(m_box.rbegin(), m_box.rend(), [&](const DelayRewardData& each) {
      return each.BoosterID == reward.BoosterID && each.GainFrom == reward.GainFrom &&
             each.WaitNotify == reward.WaitNotify && each.FromWay == reward.FromWay;
    });
    if (same != m_box.rend()) {
      const int count = reward.BoosterCount;
      reward = *same;
      reward.BoosterCount += count;
      m_box.erase(std::next(same).base());
    }
  }
  m_box.push_back(std::move(reward));
  Store();
}

// ---------------------------------------------------------------- crediting

void DelayRewardManager::ProcessAndRemoveReward(size_t index) {
  const DelayRewardData reward = m_box[index];
  m_box.erase(m_box.begin() + ptrdiff_t(index));
  Store();
  RewardManager::Instance().SyncReward2Property(
      {reward.BoosterID, reward.BoosterCount, reward.FromWay, reward.GainFrom});
}

template <class Match>
void DelayRewardManager::CreditAll(Match match) {
  for (size_t i = m_box.size(); i-- > 0;) {
    if (i < m_box.size() && match(m_box[i])) ProcessAndRemoveReward(i);
  }
}

void DelayRewardManager::OnAsyncRealRewardBySubRewardID(int itemId, int count, int subRewardID,
                                                        GainFrom gainFrom) {
  CreditAll([&](const DelayRewardData& each) {
    return each.BoosterID == itemId && each.BoosterCount == count && each.SubRewardID == subRewardID &&
           each.GainFrom == gainFrom;
  });
}

void DelayRewardManager::OnAsyncRealRewardByFromWay(int itemId, int count, const std::string& fromWay,
                                                    GainFrom gainFrom) {
  std::vector<size_t> candidates;
  std::vector<int> counts;
  for (size_t i = m_box.size(); i-- > 0;) {
    const DelayRewardData& each = m_box[i];
    if (each.BoosterID != itemId || each.FromWay != fromWay || each.GainFrom != gainFrom) continue;
    if (each.BoosterCount == count) return ProcessAndRemoveReward(i);
    candidates.push_back(i);
    counts.push_back(each.BoosterCount);
  }
  std::vector<size_t> landed;
  for (size_t at : FindExactSubset(counts, count)) landed.push_back(candidates[at]);
  std::sort(landed.rbegin(), landed.rend());
  for (size_t index : landed) ProcessAndRemoveReward(index);
}

void DelayRewardManager::CreditFromWay(int itemId, const std::string& fromWay) {
  CreditAll([&](const DelayRewardData& each) { return each.BoosterID == itemId && each.FromWay == fromWay; });
}

void DelayRewardManager::CheckSettleUnLimitedLives() {
  CreditAll([](const DelayRewardData& each) {
    return !each.WaitNotify && RewardData{each.BoosterID}.GetItemType() == ItemType::UnlimitedLives;
  });
}

void DelayRewardManager::CheckSettle(bool needInit) {
  if (needInit) Load();
  CreditAll([](const DelayRewardData& each) { return !each.WaitNotify; });
  storage::StorageManager::Instance().FlushPendingSqliteWrites();
}

void DelayRewardManager::DiscardPendingRewards(int subRewardID, const std::string& fromWay,
                                               GainFrom gainFrom) {
  std::erase_if(m_box, [&](const DelayRewardData& each) {
    return each.SubRewardID == subRewardID && each.GainFrom == gainFrom && each.FromWay == fromWay;
  });
  Store();
  storage::StorageManager::Instance().FlushPendingSqliteWrites();
}

int DelayRewardManager::PendingCount(ItemType type) const {
  return std::accumulate(m_box.begin(), m_box.end(), 0, [&](int sum, const DelayRewardData& each) {
    return sum + (RewardData{each.BoosterID}.GetItemType() == type ? each.BoosterCount : 0);
  });
}

// ---------------------------------------------------------------- sums

std::vector<size_t> FindExactSubset(const std::vector<int>& counts, int target) {
  if (target <= 0) return {};
  std::vector<std::set<int>> sums{{0}};  // that the first counts can make, for each number of them
  for (int count : counts) {
    std::set<int> next = sums.back();
    for (int sum : sums.back()) {
      if (sum <= target - count) next.insert(sum + count);
    }
    sums.push_back(std::move(next));
  }
  if (!sums.back().contains(target)) return {};
  std::vector<size_t> taken;
  for (size_t i = counts.size(); i-- > 0 && target > 0;) {
    if (!sums[i].contains(target - counts[i])) continue;
    taken.push_back(i);
    target -= counts[i];
  }
  return taken;
}

}  // namespace rewards
