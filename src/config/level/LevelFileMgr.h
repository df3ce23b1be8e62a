#pragma once
// Names of level files. Test levels have numbers of their own, above a million.
#include <string>

namespace config {

class LevelFileMgr {
 public:
  static LevelFileMgr& Instance();
  std::string GetLevelFileName(int currentLevel, bool isSuffix = false) const;  // "000052"
  int GetCMSSpecialLevelId(int levelId, int packetId) const;  // the test level of a level and its variant
  int GetCMSDefaultLevelId(int cmsLevelId) const;             // and back
  int GetCMSProgressCurveFileId(int cmsLevelId) const;
  bool IsCMSTestLevel(int levelId) const;
};

}  // namespace config
