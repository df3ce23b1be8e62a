/*
 * Converts between level numbers, test level numbers and file names by plain arithmetic, with no
 * state.
 */
#include "config/level/LevelFileMgr.h"

#include "engine/base/Format.h"

namespace config {
namespace {

constexpr int CMS_LEVEL_ID_OFFSET = 1000000;
constexpr int kVariants = 10;  // of one level

}  // namespace

LevelFileMgr& LevelFileMgr::Instance() {
  static LevelFileMgr instance;
  return instance;
}

std::string LevelFileMgr::GetLevelFileName(int currentLevel, bool isSuffix) const {
  return engine::Format("{:06}{}", currentLevel, isSuffix ? ".bytes" : "");
}

int LevelFileMgr::GetCMSSpecialLevelId(int levelId, int packetId) const {
  // Level 52 with packet 3 gives 1000523. A packet of 10 or more would run into the next level's
  // numbers, so it becomes 1.
  return CMS_LEVEL_ID_OFFSET + levelId * kVariants + (packetId < kVariants ? packetId : 1);
}

int LevelFileMgr::GetCMSDefaultLevelId(int cmsLevelId) const {
  // The division drops the variant: 1000523 gives 52.
  return (cmsLevelId - CMS_LEVEL_ID_OFFSET) / kVariants;
}

int LevelFileMgr::GetCMSProgressCurveFileId(int cmsLevelId) const {
  return GetCMSDefaultLevelId(cmsLevelId) + CMS_LEVEL_ID_OFFSET;
}

bool LevelFileMgr::IsCMSTestLevel(int levelId) const {
  // Both ends are excluded, so 1000000 itself is no test level.
  return levelId > CMS_LEVEL_ID_OFFSET && levelId < 2 * CMS_LEVEL_ID_OFFSET;
}

}  // namespace config
