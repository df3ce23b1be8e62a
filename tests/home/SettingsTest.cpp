// The settings of home, which are those of a level too.
#include "home/settings/UICtrlTabSetting.h"
#include "player/User.h"
#include "support/Player.h"
#include "support/Windows.h"

namespace {

using home::UICtrlTabSetting;

struct SettingsTest : tests::Windows, tests::PlayerData {};

TEST_F(SettingsTest, EachSwitchIsKept) {
  UICtrlTabSetting::OpenUI();
  Wait(0.6f);
  EXPECT_FALSE(IsShown("VibrateGroup_obj"));  // there is no vibrator
  EXPECT_FALSE(IsShown("CopyIDBtn"));         // nor an account
  for (int speed : {2, 3, 1}) {
    Click("GameSpeedBtn_obj");
    EXPECT_EQ(user().GameTimeScaleLevel, speed);
  }
  Click("MusicGroup_obj");
  EXPECT_EQ(user().Music, -80);
  Click("MusicGroup_obj");
  EXPECT_EQ(user().Music, 1);

  // The click that switches the sound off is still heard, even when the window closes at once.
  Click("SoundGroup_obj");
  EXPECT_TRUE(IsShown("SoundOff_obj"));
  EXPECT_EQ(user().Sound, 1);
  Click("CloseBtn");
  Wait(0.5f);
  EXPECT_EQ(user().Sound, -80);
}

TEST_F(SettingsTest, WhatTheyLeadToLeadsBack) {
  UICtrlTabSetting::OpenUI();
  Wait(0.6f);
  Click("TermsAndPrivacyBtn");
  Wait(1);
  EXPECT_TRUE(IsShown("PrivacyPolicyBtn_btn"));
  PressBack();
  Wait(1);
  EXPECT_FALSE(IsShown("PrivacyPolicyBtn_btn"));
  Click("GameSpeedBtn_obj");
  EXPECT_EQ(user().GameTimeScaleLevel, 2);
}

}  // namespace
