/*
 * Holds parked rewards in m_box and writes the box as JSON into the User's
 * UserDelayRewardFormatStr after each change. Parking and loading give every entry a number, by
 * which Land and CountOf find it again. Land, CheckSettle and CheckSettleUnLimitedLives all go
 * through CreditAll, which moves matching entries from the box to RewardManager, and differ in
 * what they match. Load empties the box first, so it has to run before anything is parked.
 */
#include "rewards/DelayRewardManager.h"

#include <algorithm>
#include <numeric>

#include "core/DebugView.h"
#include "engine/base/Format.h"
#include "engine/base/JsonFields.h"
#include "engine/files/Preferences.h"
#include "player/User.h"
#include "rewards/Looks.h"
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
    // Taken out so that a null never reaches the string field.
    if (entry["FromWay"].IsNull()) entry.Remove("FromWay");
    entries.push_back(std::move(entry));
  }
  std::vector<DelayRewardData> box;
  // Readable JSON that isn't a list counts as a failure too, and isn't taken for an empty box.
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
    // When Parse throws, nothing has been assigned and m_box is still empty, which is what Store
    // writes below.
    m_box = Parse(text);
    for (DelayRewardData& each : m_box) each.Number = ++m_lastNumber;
  } catch (const engine::JsonError& e) {
    core::DebugView::Assert(
        engine::Format("DelayBox ParseError : oriStr = [{0}], UserUUID = [{1}], Message = [{2}]", text,
                       User::Instance().PseudoID(), e.what()));
    const std::string before = engine::Preferences::GetString(kUnreadable);
    // Added after what an earlier failure left, so neither text is lost.
    engine::Preferences::SetString(kUnreadable, before.empty() ? text : before + "\n" + text);
    // Replaces the bad text with the empty box, or the next Load would fail on it and set it aside
    // again.
    Store();
  }
}

// ---------------------------------------------------------------- parking

int DelayRewardManager::AddDelayReward(DelayRewardData reward) {
  reward.Number = ++m_lastNumber;
  m_box.push_back(std::move(reward));
  Store();
  return m_lastNumber;
}

// Goes by number and not by item, so two parked rewards of one kind stay apart. The lambda refers
// to the caller's list, which must outlive it.
static auto IsOneOf(const RewardList& rewards) {
  return [&rewards](const DelayRewardData& each) {
    return std::ranges::find(rewards, each.Number, &RewardData::parked) != rewards.end();
  };
}

int DelayRewardManager::CountOf(const RewardList& rewards) const {
  int count = 0;
  // Amounts are added up whatever their kind: entries of 3 and 2 give 5, and 2 once the first has
  // landed.
  for (const DelayRewardData& each : m_box) count += IsOneOf(rewards)(each) ? each.BoosterCount : 0;
  return count;
}

template <class Match>
RewardList DelayRewardManager::Waiting(Match match) const {
  RewardList waiting;
  for (const DelayRewardData& each : m_box) {
    if (match(each)) waiting.push_back({each.BoosterID, each.BoosterCount, each.Number});
  }
  return waiting;
}

// Looks never wait. They are shown first, as where all of it has landed.
static RewardList WithLooks(RewardList waiting, RewardList given) {
  if (waiting.empty()) return given;
  // The other rewards in given are dropped, as those that still wait are in the other list with
  // their numbers.
  std::erase_if(given, [](const RewardData& each) { return !IsLook(each); });
  std::ranges::move(waiting, std::back_inserter(given));
  return given;
}

RewardList DelayRewardManager::WaitingFrom(const std::string& way, RewardList given) const {
  return WithLooks(Waiting([&](const DelayRewardData& each) { return each.FromWay == way; }),
                   std::move(given));
}

RewardList DelayRewardManager::WaitingOf(int bundle, const std::string& way, RewardList given) const {
  return WithLooks(
      Waiting([&](const DelayRewardData& each) { return each.SubRewardID == bundle && each.FromWay == way; }),
      std::move(given));
}

int DelayRewardManager::PendingCount(ItemType type) const {
  return std::accumulate(m_box.begin(), m_box.end(), 0, [&](int sum, const DelayRewardData& each) {
    return sum + (RewardData{each.BoosterID}.GetItemType() == type ? each.BoosterCount : 0);
  });
}

// ---------------------------------------------------------------- crediting

template <class Match>
void DelayRewardManager::CreditAll(Match match) {
  // Runs from the end and checks the size again at each step, in case crediting a reward changes
  // the box meanwhile.
  for (size_t i = m_box.size(); i-- > 0;) {
    if (i >= m_box.size() || !match(m_box[i])) continue;
    const DelayRewardData reward = m_box[i];
    // Taken out and stored before it is credited, so a call that comes back here meanwhile can't
    // credit it twice. The copy above is needed because the entry is gone after this.
    m_box.erase(m_box.begin() + ptrdiff_t(i));
    Store();
    RewardManager::Instance().SyncReward2Property(
        {reward.BoosterID, reward.BoosterCount, reward.FromWay, reward.GainFrom});
  }
}

void DelayRewardManager::Land(const RewardList& seen) { CreditAll(IsOneOf(seen)); }

void DelayRewardManager::CheckSettleUnLimitedLives() {
  CreditAll([](const DelayRewardData& each) {
    return RewardData{each.BoosterID}.GetItemType() == ItemType::UnlimitedLives;
  });
}

void DelayRewardManager::CheckSettle() {
  CreditAll([](const DelayRewardData&) { return true; });
  // Land and CheckSettleUnLimitedLives don't force the pending writes out; this one does.
  storage::StorageManager::Instance().FlushPendingSqliteWrites();
}

void DelayRewardManager::TakeAway(int boosterId) {
  const auto at = std::ranges::find(m_box, boosterId, &DelayRewardData::BoosterID);
  if (at == m_box.end()) return;
  // Lowers the first entry of that item by one without crediting it: 3 becomes 2, and an entry of
  // 1 goes.
  if (--at->BoosterCount <= 0) m_box.erase(at);
  Store();
}

void DelayRewardManager::DiscardPendingRewards(int subRewardID, const std::string& fromWay,
                                               GainFrom gainFrom) {
  // Bundle, source and GainFrom must all match. What is dropped here is not credited.
  std::erase_if(m_box, [&](const DelayRewardData& each) {
    return each.SubRewardID == subRewardID && each.GainFrom == gainFrom && each.FromWay == fromWay;
  });
  Store();
  storage::StorageManager::Instance().FlushPendingSqliteWrites();
}

}  // namespace rewards
