#pragma once
// What a network has to bid for one of the two units of a corridor: around what its adverts earned with this player
// of late, within what is usual in the country. Values are dollars for a thousand adverts (eCPM), earnings dollars
// for one.
#include <array>
#include <string>

#include "db/Prefs.h"

namespace adverts {

// Floor and ceiling as parts of the average: at an average of 0, and at the country's maximum.
struct CorridorBounds {
  std::array<double, 2> floor{0, 0}, ceiling{2, 8};
  double maxWaterfall = 5.5, minWaterfall = 0.3;  // of the country
};

struct BidCorridorSettings {
  db::PrefList<double>& (*Earnings)();
  db::Pref<int>& (*First)();  // -1 until the first request
  int& (*FailTimes)();
  bool (*IsOn)();
  CorridorBounds (*Bounds)();
};

class BidCorridor {
 public:
  explicit BidCorridor(const BidCorridorSettings& settings) : m_settings(settings) {}
  bool IsOn() const { return m_settings.IsOn(); }

  double AverageEcpm() const;
  // Parts of the average.
  double FloorCoefficient(double average) const;
  double CeilingCoefficient(double average) const;

  struct Bids {
    double floor = 0, ceiling = 0;
  };
  Bids Next();  // for a request

  void OnEarned(double revenue, const std::string& network);
  void OnFailed();  // some failures in a row count as an advert that earned nothing
  void OnPaid() { m_settings.FailTimes() = 0; }
  int FailTimes() const { return m_settings.FailTimes(); }

 private:
  void Append(double revenue);
  const BidCorridorSettings m_settings;
};

}  // namespace adverts
