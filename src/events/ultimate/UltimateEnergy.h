#pragma once
// The energy of one level: a special piece that goes off gives one, it flies to the bar, and the bar fires when
// what has arrived fills it. What is too much stays for the next one.
//
//   const float amount = energy.Collect(cell);      // on its way
//   energy.Arrive(amount);                          // there
//   if (energy.TryFire()) ...                       // the bar was full, and is empty again
#include <vector>

namespace events {

class UltimateEnergy {
 public:
  UltimateEnergy() = default;
  // `isLimited`: what comes while a full bar waits to strike is lost, and so is what was too much for it.
  explicit UltimateEnergy(int maxCount, bool isLimited) : m_max(float(maxCount)), m_isLimited(isLimited) {}

  int MaxCount() const { return int(m_max); }
  float Count() const { return m_collected; }  // with what is on its way
  void SetCount(float count) { m_collected = m_arrived = count; }
  bool IsFull() const { return Fills(m_collected); }

  bool IsWaiting = false;  // a full bar is about to strike

  float Collect(int guid);  // from this cell
  void Arrive(float amount);
  bool TryFire();  // empties a full bar

  // A lollipop makes many special pieces at once. Together they fill the bar, and not a second one.
  void AddRecordTileds(int guid) { m_recordTileds.push_back(guid); }
  void OnUltimateSameColorComposeEnd();
  void ForgetRecordTileds();  // the board rests: whatever it has made is gone

 private:
  bool Fills(float count) const;

  float m_max = 0, m_collected = 0, m_arrived = 0;
  bool m_isLimited = false;
  std::vector<int> m_recordTileds;  // one that is named twice gives twice
  float m_signalCollectRate = 1;    // what each of them gives
};

}  // namespace events
