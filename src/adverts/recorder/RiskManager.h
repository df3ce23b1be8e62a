#pragma once
// Suspects players who click on adverts faster than people do, and hears from the server whom it suspects. Only where
// Settings::IvtEnable says so.
#include <functional>
#include <vector>

#include "adverts/AdMediation.h"
#include "core/SingletonBase.h"
#include "engine/loop/Task.h"

namespace adverts::recorder {

enum class UserLevel { Normal_User, Black_User_By_Server, Low_User, Black_User_By_Client };

class RiskManager : public core::SingletonBase<RiskManager> {
 public:
  void Init();
  void RecordClick(const MediationAdInfo& info, int64_t time);
  UserLevel GetUserLevel() const;
  bool IsRiskUser() const { return GetUserLevel() != UserLevel::Normal_User; }
  int GetUserLevelESValue() const { return m_userLevel; }
  const std::string& GetServerUserLevelRes() const { return m_serverUserLevelRes; }
  std::vector<std::function<void(UserLevel)>> OnUserLevelChanged;

 private:
  friend class core::SingletonBase<RiskManager>;
  RiskManager() = default;
  void Raise(int level);
  engine::Task<> UpdateUserLevelFromServer();
  static engine::Task<> ReportBlackUser();

  int m_userLevel = 0;
  std::string m_serverUserLevelRes = "-1";
  std::vector<int64_t> m_clicks;  // the earliest first
};

}  // namespace adverts::recorder
