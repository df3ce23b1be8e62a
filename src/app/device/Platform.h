#pragma once
// The phone as the game knows it: its facts, whether it is online, and the few things it is asked to do.
//
//   if (!Platform::Instance().NetworkState()) ...
//   EventDispatcher::AddListener(event::OnConnectivityChanged, On<&UICtrlShop::OnNetwork>(this));
#include <atomic>
#include <mutex>
#include <string>

#include "app/device/Phone.h"
#include "core/SingletonBase.h"
#include "engine/loop/Task.h"

namespace app {

// The facts are members: Platform::Instance().DeviceModel.
class Platform : public core::SingletonBase<Platform>, public DeviceFacts {
 public:
  // Of a player who isn't to be followed.
  static constexpr std::string_view DEFAULT_ID = "00000000-0000-0000-0000-000000000000";
  void Init();   // reads the facts
  void Start();  // once the player's data is there: asks for the advertising id
  static void SetDeviceId(const std::string& id);  // for phones that have none; before Init

  // --- the network; any thread ---
  bool NetworkState() const { return m_networkState; }
  void OnConnectivityChanged(bool isConnected);  // by the phone; the event follows on the main thread
  void RefreshNetworkState();                    // back in the game

  // --- who this is; any thread ---
  // For the servers: the advertising id, or the player's own; empty until one is known.
  std::string ADID() const;
  std::string GAID() const;    // the advertising id alone; empty where the player doesn't agree to it
  void ForgetAdvertisingId();  // he doesn't any more

  std::string PackageName() const;
  std::string TableDevice() const { return IsTablet ? "tablet" : "phone"; }
  DeviceMemory Memory() const { return Phone::Current().Memory(); }

  void DoRestart() { Phone::Current().Restart(); }
  void OnBackToHome() { Phone::Current().ShowHomeScreen(); }
  void OpenRateUrl();  // the game's page in the phone's store

  // --- the game doesn't call these yet ---
  float ScreenRealHWRate() const;  // height by width
  std::string GetDefaultPreferences(std::string_view key) const {
    return Phone::Current().DefaultPreference(key);
  }

 private:
  friend class core::SingletonBase<Platform>;
  Platform() = default;
  void GetGoogleAdIdCallback(const std::string& id);
  engine::Task<> GoOnWithoutAnswer();

  std::atomic<bool> m_networkState = true;
  mutable std::mutex m_mutex;  // guards the ids
  std::string m_adid, m_gaid;
};

}  // namespace app
