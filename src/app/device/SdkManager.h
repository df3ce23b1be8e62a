#pragma once
// How far the outside services have come with their start. Each writes its own progress; a report tells all
// of it once. And whether the player agreed that they may know him.
#include <array>
#include <string>

#include "core/NamedEnum.h"
#include "core/SingletonBase.h"

namespace app {

NAMED_ENUM(SdkType, int32_t, Appsflyer, Firebase, IAP, MaxAd, Mistrel, AdEvent, IDSPackage, Facebook)
NAMED_ENUM(SdkInitState, int32_t, NotInitialized, Initializing, Start, InitSuccess, InitFailed)

class SdkManager : public core::SingletonBase<SdkManager> {
 public:
  void Init();  // finds out whether this is a country in which the player has to be asked
  // Asked and agreed, or living where nobody has to ask. Who has refused has refused wherever he travels.
  static bool HasConsent();
  static bool HasRefused();  // neither: the player hasn't been asked yet

  void OnInitIdsSDK();  // the phone learns by which id services know the player already; once

  void UpdateSdkState(SdkType sdkType, SdkInitState state, const std::string& failReason = {});
  std::string GetAllSdkStates() const;

 private:
  friend class core::SingletonBase<SdkManager>;
  SdkManager() = default;
  struct SdkStatus {
    SdkInitState State = SdkInitState::NotInitialized;
    std::string FailReason;
  };
  std::array<SdkStatus, 8> sdkStates;  // by SdkType
};

}  // namespace app
