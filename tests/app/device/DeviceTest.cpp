// The phone as the game sees it: what it can do, who it is, whether it is online, and how it shakes.
#include <gtest/gtest.h>

#include "app/AppEvents.h"
#include "app/device/Platform.h"
#include "app/device/QualitySettingManager.h"
#include "app/device/VibrateManager.h"
#include "config/tables/QualitySettingTable.h"
#include "config/tables/VibrateTable.h"
#include "core/ActionManager.h"
#include "engine/input/GamepadPointer.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Stall.h"
#include "player/User.h"
#include "support/Consent.h"
#include "support/TemporaryFolder.h"

namespace {

using app::DeviceHardware;
using app::EQualityLevel;
using app::Platform;
using app::VibrateManager;
using app::VibrateScene;
using config::VibrateType;
using player::User;

// Takes the place of the real device for as long as it lives: the constructor makes it current and
// the destructor takes it away again. Tests change its fields to set what the device reports, and
// read felt to see which shakes reached it.
struct ProbePhone : app::Desktop {
  ProbePhone() { SetCurrent(this); }
  ~ProbePhone() override { SetCurrent(nullptr); }
  app::DeviceFacts Facts() override { return {.DeviceOsVersion = version}; }
  bool HasVibrator() override { return hasVibrator; }
  // Keeps the lengths in order, each followed by a space, so that one string comparison checks
  // both the number of shakes and their length.
  void Vibrate(int milliseconds, int) override { felt += std::to_string(milliseconds) + " "; }
  void RequestAdvertisingId(std::function<void(std::string)> answer) override {
    // Answers before the request returns, or not at all when isAnswering is false.
    if (isAnswering) answer(advertisingId);
  }
  bool IsConnected() override { return isConnected; }
  std::string version = "14.1", felt, advertisingId;
  bool hasVibrator = true, isConnected = true, isAnswering = true;
};

struct DeviceTest : testing::Test {
  DeviceTest() {
    User::Reset();
    // The members are built before this body runs, so Init already asks the probe phone. In the
    // destructor the body runs first, so the player is reset while the folder and the phone still
    // exist.
    Platform::Instance().Init();
  }
  ~DeviceTest() override {
    config::GameTable::VibrateTableAsset = {};
    config::GameTable::QualitySettingTableAsset = {};
    User::Reset();
  }
  tests::TemporaryFolder folder;
  ProbePhone phone;
};

TEST_F(DeviceTest, EachMomentShakesAsItsRowSays) {
  VibrateManager& manager = VibrateManager::Instance();
  manager.Init();
  using config::VibrateData;
  // The rows leave their ID unset, and scene 0 finds them. An intensity of 0.2 gives 10 ms and 0.9
  // gives 80 ms. A delay holds back the first shake too. Three continuous shakes 0.1 s apart fall
  // at 0, 0.1 and 0.2 s, and a count of zero still gives one. The loop counts both ends: 0.8 s at
  // 0.2 s apart shakes at 0, 0.2, 0.4, 0.6 and 0.8 s, five times.
  const struct {
    VibrateData row;
    const char *atOnce, *afterASecond;
  } cases[] = {
      {{.VibrateIntensity = 0.2f}, "10 ", "10 "},
      {{.VibrateIntensity = 0.9f, .VibrateDelayTime = 0.5f}, "", "80 "},
      {{.VibrateType = VibrateType::Continuous, .ContinuousTimes = 3, .VibrateInterval = 0.1f},
       "10 ",
       "10 10 10 "},
      {{.VibrateType = VibrateType::Continuous, .ContinuousTimes = 0}, "10 ", "10 "},
      {{.VibrateType = VibrateType::Loop, .VibrateInterval = 0.2f, .VibrateDuration = 0.8f},
       "10 ",
       "10 10 10 10 10 "},
  };
  EXPECT_FALSE(User::Instance().Vibrate) << "off until the player asks for it";
  User::Instance().Vibrate = true;
  for (const auto& each : cases) {
    config::VibrateTable table;
    table.Add(each.row);
    config::GameTable::VibrateTableAsset = std::move(table);
    phone.felt.clear();
    manager.TriggerVibrate(VibrateScene(0));
    EXPECT_EQ(phone.felt, each.atOnce);
    // 63 steps of 0.016 s are just over a second, longer than the longest row, so no shake is left
    // over for the next case.
    for (int i = 0; i < 63; ++i) manager.FixedUpdate();
    EXPECT_EQ(phone.felt, each.afterASecond);
  }
  // The table still holds the last row, the loop. Left alone it would shake five times; stopped at
  // once, it keeps to the first.
  phone.felt.clear();
  manager.TriggerVibrate(VibrateScene(0));
  manager.StopVibrate(VibrateScene(0));
  for (int i = 0; i < 63; ++i) manager.FixedUpdate();
  EXPECT_EQ(phone.felt, "10 ");
}

TEST_F(DeviceTest, AControllerIsFeltInPlaceOfThePhone) {
  // Registers itself as the gamepad source until the test ends. An exclamation mark in felt stands
  // for full strength, so "80! 10 " tells a heavy shake from a weak one by strength as well as by
  // length.
  struct Pad : engine::IGamepadInputSource {
    Pad() { engine::GamepadPointerService::SetSource(this); }
    ~Pad() override { engine::GamepadPointerService::SetSource(nullptr); }
    engine::GamepadInputSample Read() override { return {}; }
    bool CanRumble() override { return isConnected; }
    void Rumble(int milliseconds, float strength) override {
      felt += std::to_string(milliseconds) + (strength == 1 ? "! " : " ");
    }
    std::string felt;
    bool isConnected = true;
  } pad;
  // With no vibrator in the phone, support can come from the controller alone.
  phone.hasVibrator = false;  // of a desk
  VibrateManager& manager = VibrateManager::Instance();
  manager.Init();
  EXPECT_TRUE(VibrateManager::IsSupported());
  manager.Vibrate(app::VibrateStrength::Heavy);
  EXPECT_EQ(pad.felt, "") << "off until the player asks for it";
  User::Instance().Vibrate = true;
  manager.Vibrate(app::VibrateStrength::Heavy);
  manager.Vibrate(app::VibrateStrength::Weak);
  EXPECT_EQ(pad.felt, "80! 10 ");
  // Now neither can shake: support must go at once, without another Init, and the request must not
  // fall through to the phone.
  pad.isConnected = false;
  EXPECT_FALSE(VibrateManager::IsSupported());
  manager.Vibrate(app::VibrateStrength::Heavy);
  EXPECT_EQ(phone.felt, "");
}

TEST_F(DeviceTest, VibrationIsOfferedWhereThePhoneCanDoIt) {
  // Versions count from 8 on and are compared as numbers: as text, "14" would come before "8.0". A
  // version that is no number is refused, and a good version does not help without a vibrator.
  const struct {
    const char* version;
    bool hasVibrator, isOffered;
  } cases[] = {{"8.0", true, true},
               {"14", true, true},
               {"7.9", true, false},
               {"editor", true, false},
               {"9", false, false}};
  for (const auto& each : cases) {
    phone.version = each.version, phone.hasVibrator = each.hasVibrator;
    // Init reads the facts anew, so it has to come after the change of version and before
    // VibrateManager looks at it. The player is kept from case to case, so "7.9" also shows that
    // support granted by "14" is taken back.
    Platform::Instance().Init();
    User::Instance().VibrateIsUpgrade = false;
    VibrateManager::Instance().Init();
    EXPECT_EQ(User::Instance().IsVibrateSupport, each.isOffered) << each.version;
  }
  // The player's saved settings claim support and have vibration on. Init must believe the phone
  // and switch it off.
  User::Instance().IsVibrateSupport = true;
  User::Instance().Vibrate = true;
  phone.hasVibrator = false;  // the game was moved to another phone
  VibrateManager::Instance().Init();
  EXPECT_FALSE(User::Instance().Vibrate);
}

TEST_F(DeviceTest, TheQualityFollowsGraphicsAndMemory) {
  config::QualitySettingTable table;
  // Gives the levels 1 to 3 the graphics memory bounds 512, 1024 and 2048.
  for (int level = 1; level <= 3; ++level)
    table.Add({.ID = level, .GraphicsMemorySizeAndroid = 512 << (level - 1)});
  config::GameTable::QualitySettingTableAsset = std::move(table);
  constexpr int kPcGraphics = 32902;
  // The bounds include their own value: 512 is still SuperLow, 1024 still Low, and 2049 lies above
  // every row and gives High. A device with false in front is SuperLow and one with kPcGraphics is
  // Low, however much memory they have. System memory matters in the middle: 1025 of graphics is
  // Middle with 3073 but Low with 3072, while High stays High even with 2000.
  const struct {
    DeviceHardware device;
    EQualityLevel level;
  } cases[] = {
      {{false, 0, 8000, 8000}, EQualityLevel::SuperLow},
      {{true, kPcGraphics, 8000, 8000}, EQualityLevel::Low},
      {{true, 0, 512, 8000}, EQualityLevel::SuperLow},
      {{true, 0, 1024, 8000}, EQualityLevel::Low},
      {{true, 0, 1025, 3072}, EQualityLevel::Low},
      {{true, 0, 1025, 3073}, EQualityLevel::Middle},
      {{true, 0, 2049, 2000}, EQualityLevel::High},
  };
  for (const auto& each : cases) {
    EXPECT_EQ(app::QualitySettingManager::GetAndroidDeviceLevel(each.device), each.level)
        << each.device.GraphicsMemorySize << " " << each.device.SystemMemorySize;
  }
  config::GameTable::QualitySettingTableAsset = {};  // must not keep the game from starting
  // The same 512 of graphics memory gave SuperLow with the table; with no rows to compare, the
  // answer is High.
  EXPECT_EQ(app::QualitySettingManager::GetAndroidDeviceLevel({true, 0, 512, 2000}), EQualityLevel::High);
}

TEST_F(DeviceTest, ThePlayersOwnIdStandsInForAnAdvertisingId) {
  Platform& platform = Platform::Instance();
  const std::string own = User::Instance().PseudoID();
  // ADID falls back to the player's own id, while GAID stays empty, so that a made-up id is not
  // passed off as an advertising id. The third row has a usable id but no consent, and is treated
  // as if there were none.
  const struct {
    std::string answer, adid, gaid;
    bool mayBeKnown = true;
  } cases[] = {
      {"", own, ""},
      {"00000000-0000-0000-0000-000000000000", own, ""},
      {"1b2c", own, "", false},
      {"1b2c", "1b2c", "1b2c"},
  };
  for (const auto& each : cases) {
    phone.advertisingId = each.answer;
    // Consent has to be settled before Start, which asks for the id. ActionManager then runs once
    // before the ids are read, so that an answer handed on through it has arrived.
    tests::Answer(each.mayBeKnown ? tests::kAgreed : tests::kRefused);
    platform.Start();
    core::ActionManager::Instance().OnUpdate();
    EXPECT_EQ(platform.ADID(), each.adid);
    EXPECT_EQ(platform.GAID(), each.gaid);
  }
  platform.ForgetAdvertisingId();
  // Joining the two checks both at once: one is the player's own id and the other is empty.
  EXPECT_EQ(platform.ADID() + platform.GAID(), own);

  // The phone now never calls back. After a while without an answer ADID must still give the
  // player's own id.
  phone.isAnswering = false;
  platform.Init(), platform.Start();
  engine::PassAsleep(4);
  engine::Loop::RunSteps(4);
  core::ActionManager::Instance().OnUpdate();
  EXPECT_EQ(platform.ADID(), own);
}

TEST_F(DeviceTest, TheNetworkIsAnnouncedWhenItChanges) {
  struct Listener {
    void OnChanged(bool isConnected) { heard += isConnected ? "on " : "off "; }
    std::string heard;
  } listener;
  core::EventDispatcher::AddListener(app::event::OnConnectivityChanged,
                                     engine::On<&Listener::OnChanged>(&listener));
  Platform& platform = Platform::Instance();
  // Until the player is loaded, a change is remembered but not announced: NetworkState is false
  // although the listener heard nothing.
  platform.OnConnectivityChanged(false);
  core::ActionManager::Instance().OnUpdate();
  EXPECT_EQ(listener.heard, "") << "nobody plays yet";
  EXPECT_FALSE(platform.NetworkState());

  User::Instance().IsInit = true;
  platform.OnConnectivityChanged(true);
  // Repeats the known state, so "on " may be heard just once.
  platform.OnConnectivityChanged(true);
  core::ActionManager::Instance().OnUpdate();
  phone.isConnected = false;
  // Asks the phone itself, without a report from outside, and announces the difference in the same
  // way.
  platform.RefreshNetworkState();
  core::ActionManager::Instance().OnUpdate();
  EXPECT_EQ(listener.heard, "on off ");
  // The listener lives on this test's stack, so it must be removed before the test returns, or the
  // dispatcher would call into a dead object.
  core::EventDispatcher::RemoveListener(app::event::OnConnectivityChanged,
                                        engine::On<&Listener::OnChanged>(&listener));
}

}  // namespace
