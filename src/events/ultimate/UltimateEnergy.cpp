/*
 * Keeps two sums: m_collected grows when a piece goes off, m_arrived when its flight lands. The
 * first is what the bar shows, the second decides when it fires, so each amount returned by
 * Collect has to be passed to Arrive later.
 */
#include "events/ultimate/UltimateEnergy.h"

#include <algorithm>

namespace events {

constexpr float kSame = 0.001f;  // parts of one don't add up to the last digit

bool UltimateEnergy::Fills(float count) const { return count > m_max - kSame; }

float UltimateEnergy::Collect(int guid) {
  float amount = 1;
  const auto record = std::ranges::find(m_recordTileds, guid);
  if (record != m_recordTileds.end()) {
    m_recordTileds.erase(record);
    amount = m_signalCollectRate;
  }
  if (!IsWaiting || !m_isLimited) m_collected += amount;
  return amount;
}

void UltimateEnergy::Arrive(float amount) {
  if (!IsWaiting || !m_isLimited) m_arrived += amount;
}

bool UltimateEnergy::TryFire() {
  if (IsWaiting || !Fills(m_arrived)) return false;
  m_arrived -= m_max;
  if (m_arrived < kSame || m_isLimited) m_arrived = 0;
  m_collected -= m_max;
  if (std::abs(m_collected) < kSame || m_isLimited) m_collected = 0;
  return true;
}

// Shares what is missing among the recorded cells: with 4 of 10 collected, 12 cells give 0.5 each.
// Only 4 cells can't fill the bar, so each gives its usual 1. Any surplus is cut from both sums
// alike, which keeps the amount in flight unchanged, and the cells then give 0.
void UltimateEnergy::OnUltimateSameColorComposeEnd() {
  float missing = m_max - m_collected;
  if (missing < 0) {
    m_collected += missing;
    m_arrived += missing;
    missing = 0;
  }
  const auto count = float(m_recordTileds.size());
  if (missing > count) return ForgetRecordTileds();
  m_signalCollectRate = count > 0 ? missing / count : 1;
}

void UltimateEnergy::ForgetRecordTileds() {
  m_recordTileds.clear();
  m_signalCollectRate = 1;
}

}  // namespace events
