#pragma once
// What remote configuration says of the forecast: whether it is made, how likely a player must be to buy so as not
// to be given up, and from when on those see adverts of whom nothing is known.
#include <map>
#include <optional>
#include <string>

#include "config/posters/PosterBase.h"

namespace level {

struct PredictModelConfig {
  struct LevelConfig {
    float Threshold = 0;  // 0: the usual one
    bool Switch = false;  // who stays below it is given up
  };
  bool Switch = false;
  std::string VersionKey;  // of the models that the rest is for; empty: of none
  bool IsResultActivated = false;
  std::map<int, LevelConfig> Levels;
  // Beyond both of these; the second pair is for players whose events can't be trusted.
  int PUserAdLevels = 500, PUserAdDays = 1, AbnormalUserAdLevel = 500, AbnormalUserAdDays = 1;

  static std::optional<PredictModelConfig> Read(std::string_view text);
};

class Poster_PurchasePrediction
    : public config::PosterOf<Poster_PurchasePrediction, config::PosterBaseForRemoteListener> {
 public:
  Poster_PurchasePrediction() : PosterOf("poster-9vj2rv1wr", "mistrel_purchase_prediction") {}
  // The last that could be read; null unless it asks for forecasts by models of this version.
  const PredictModelConfig* ConfigFor(std::string_view version) const;

  void RemoteValueGet() override;
  void InitSuccessUseLocalValue() override { Apply(); }

 private:
  void Apply();
  PredictModelConfig m_config;
};

}  // namespace level
