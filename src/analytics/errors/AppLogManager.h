#pragma once
// What goes wrong on players' phones: errors in the log are reported as "app_exception". One that comes in every
// frame is told once a minute, and none that the report itself brings about.
#include <string>
#include <unordered_map>

#include "core/SingletonBase.h"

namespace analytics {

class AppLogManager : public core::SingletonBase<AppLogManager> {
 public:
  void Init();
  void CaptureLog(const std::string& text);  // an error; on the main thread

 private:
  friend class core::SingletonBase<AppLogManager>;
  AppLogManager() = default;
  bool NeedUploadLogAndUpdateInfo(const std::string& text);
  static void TrySaveErrorABFileName(const std::string& text);

  std::unordered_map<std::string, double> m_lastTold;  // real seconds, by what stays the same in the text
};

}  // namespace analytics
