#pragma once
// Stands in for the attribution service on a desktop: `--campaign summer_IAP_2` says what brought the player.
#include "analytics/OutsideServices.h"

namespace analytics {

class TrialAttribution : public Attribution {
 public:
  static void Use(const std::string& campaign);  // for the rest of this run

  void Begin(const std::string& accountKey, const std::string& appId, const Answers& answers) override;
  void Start(const std::string&) override {}
  std::string Id() override { return "trial"; }
  void LogEvent(std::string_view name, const Values& values) override;
  void SetUninstallToken(const std::string&) override {}  // nobody asks whether it was removed

 private:
  std::string m_campaign;
};

}  // namespace analytics
