#pragma once
// Foresees whether a player will ever buy something. What they do up to level 500 is kept on the phone; after eight of
// these levels a model looks at it (LogisticPredictor.h), and who hardly ever will gets more adverts from then on.
// Only for players whom a campaign for buyers has brought, and while remote configuration wants it.
//
// The answer comes some frames later: to go through hundreds of levels' events takes too long for the moment of a win.
#include "core/SingletonBase.h"
#include "level/difficulty/predictor/CV_EventCollector.h"
#include "level/difficulty/predictor/LogisticPredictor.h"

namespace level {

struct PredictModelConfig;

class CogvaneAggregator : public core::SingletonBase<CogvaneAggregator> {
 public:
  static constexpr const char* Version = "v1_v2";
  static constexpr int NodeLevels[] = {50, 100, 150, 200, 250, 300, 400, 500};

  void InitCollector();       // the player's data is there
  void Init();                // the configuration may have changed, or what is known of the campaign
  void OnAttributionKnown();  // where the player came from
  void OnLevelPassed(int level);
  bool IsEnabled() const { return m_isEnabled; }

 private:
  friend class core::SingletonBase<CogvaneAggregator>;
  CogvaneAggregator() = default;
  struct Forecast {
    std::optional<float> rate;
    std::string failReason, rawData;  // why there is none; what it was made of
    float seconds = 0;
  };
  static Forecast Predict(CV_DatabaseService& database, int level, std::string_view model);
  void RunNodePredictCore(int level);
  void OnPredicted(int level, const Forecast& forecast);
  void MarkAbnormal(const std::string& reason);
  static void CheckAndApplyFallbackAds(const PredictModelConfig& config);

  bool m_isEnabled = false;
  int m_inits = 0;
  std::string m_pendingAbnormalReason;  // reported at the next of the levels
};

}  // namespace level
