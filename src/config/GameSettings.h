#pragma once
// What a build is set to: its content, and how the game is shown and moves. Built into the program.
#include <memory>
#include <string>

#include "engine/base/Fields.h"

namespace config {

struct PlateformSetting {
  std::string remoteconfigName, VersionName;
  int VersionCode = 0;
  FIELDS(remoteconfigName, VersionName, VersionCode)
};

struct GameSettings {
  int Level = 0;  // of the log
  std::string buildVersion, buildVersionCode;
  std::string defaultHostServer, fallbackHostServer;
  PlateformSetting app1Settings, app101Settings, app2Settings, app102Settings;
  float BaseCameraSize = 9.6f;                // half the height that a level's camera sees
  float BaseWidth = 1080, BaseHeight = 1920;  // the screen that everything is laid out for
  // Of pieces, in the board's units (a cell has 1.16) and seconds; the interval is between two of one column.
  float fallingInitSpeed = 4, fallingAcceleration = 30, fallingMaxSpeed = 16, fallingInterval = 0.064f;
  float crushAniTime = 0;
  float GamePlayCameraBaseValue = 1.8f;
  float switchAnimSpeed = 8;  // of two pieces that change places
  float entityJumpHeight = 4, entityMoveSpeed = 2;
  float leaveScreenLengthUp = 2, leaveScreenLengthDown = 2;
  float reboundTime = 0.3f;
  float switchNextMapSlideDist = 40, switchPreMapSlideDist = 20;
  float moveDirectionTipsTime = 1.5f;
  int skipCompleteLevel = 0;  // from this level on the end of a won level can be skipped
  float cameraSmoothMoveSpeed = 1, cameraInertiaReduceRatio = 0.1f;
  float remindEffectTime = 3.4f;  // seconds between two reminders of the targets
  bool IsGameCenterEnabled = true;
  FIELDS(Level, buildVersion, buildVersionCode, defaultHostServer, fallbackHostServer,
         app1Settings, app101Settings, app2Settings, app102Settings, BaseCameraSize, BaseWidth, BaseHeight,
         fallingInitSpeed, fallingAcceleration, fallingMaxSpeed, fallingInterval, crushAniTime,
         GamePlayCameraBaseValue, switchAnimSpeed, entityJumpHeight, entityMoveSpeed, leaveScreenLengthUp,
         leaveScreenLengthDown, reboundTime, switchNextMapSlideDist, switchPreMapSlideDist,
         moveDirectionTipsTime, skipCompleteLevel, cameraSmoothMoveSpeed, cameraInertiaReduceRatio,
         remindEffectTime, IsGameCenterEnabled)

  // Those of this build, read at the first call; as above where the build says nothing else.
  static const GameSettings& Get();

  static constexpr std::string_view Folder = "settings/";
  static std::shared_ptr<const GameSettings> Decode(std::string_view name, std::string_view bytes);
};

}  // namespace config
