#pragma once
// One of the two kinds of adverts: its units, what they hold, and the one that is on its way to the screen. Films
// and pages go the same way and differ in numbers only (AdFormatSettings).
//
// Who shows an advert hears exactly once how it ended, whatever the network does: an advert that never reaches
// the screen, or never leaves it, is given up after a while. Each keeps who asked for it: one that comes late,
// and is watched to its end, still earns its reward.
#include <array>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "adverts/AdMediation.h"
#include "adverts/BidCorridor.h"

namespace adverts {

// By the server's opinion of the player's clicks: normal, inferior, and none at all.
enum class AdQualityType { enNormal, enLq, enBlack };

// Hears once how it ended; "no" at the latest when this goes.
class AdvertAnswer {
 public:
  using Call = std::function<void(bool isRewarded)>;
  AdvertAnswer() = default;
  explicit AdvertAnswer(Call call) : m_call(std::move(call)) {}
  AdvertAnswer(AdvertAnswer&& other) noexcept : m_call(std::exchange(other.m_call, nullptr)) {}
  AdvertAnswer& operator=(AdvertAnswer&& other) noexcept {
    AdvertAnswer replaced(std::exchange(m_call, std::exchange(other.m_call, nullptr)));
    return *this;
  }
  ~AdvertAnswer() { (*this)(false); }

  explicit operator bool() const { return m_call != nullptr; }  // still waits
  void operator()(bool isRewarded) {
    const Call call = std::exchange(m_call, nullptr);
    if (call) engine::Guarded("the answer of an advert", [&] { call(isRewarded); });
  }

 private:
  Call m_call;
};

// Where an advert was asked for.
struct AdChance {
  std::string Name;
  bool IsToDouble = false;  // a prize
};

// A unit, and what it holds.
struct AdRequestData {
  std::string AdUnitId;
  AdQualityType Tier = AdQualityType::enNormal;
  MediationAdInfo Ad;  // that was loaded last
  bool IsRequesting = false;
  double RequestStartTime = -1, RequestFailedTime = -1;  // -1: never
  double RequestSuccessTime = -1;  // by engine::Time::Real(): it grows old while the game is away
  float AutoRequestTimer = -1;
};

struct AdFormatSettings {
  ADTypeEnum Type{};
  const char* Placement = "";
  std::array<const char*, 5> Units{};  // the usual one, the corridor's and its spare, low quality, black
  BidCorridorSettings Corridor;
  std::function<AdQualityType()> Tier;  // of the player
  std::function<bool()> CanRetry;       // after a failure
  std::function<bool()> CanAutoRequest;
  std::function<void()> BeforeLoad, OnTooSoon;  // for reports
  // Of the remote configuration.
  std::function<int()> ExpiredMinutes, AutoRequestSeconds;
  std::function<int()> SecondsAfterFailure;  // before the same unit is asked again
};

class AdFormat {
 public:
  // An advert from the moment that it was sent to the screen.
  struct Showing {
    MediationAdInfo Ad;
    AdvertAnswer Answer;
    AdChance Chance;
    std::string Winner;  // of the corridor
    double Since = 0, HiddenTime = -1;
    double BackTime = -1;  // the game stood still behind it, and runs again
    bool IsDisplayed = false, IsRewarded = false, IsOver = false;
  };

  explicit AdFormat(AdFormatSettings settings);

  bool IsReady();
  void Request(bool isAfterClose = false);                 // asks the networks for what is missing
  void Show(const AdChance& chance, AdvertAnswer answer);  // "no" at once when none is ready
  const Showing* Current() const;  // on its way to the screen, or there; null: none is
  // A film that was watched after its window had heard "no": the next request is due a reward.
  bool TakeOwedReward() { return m_owedRewards > 0 && m_owedRewards-- > 0; }
  void OnFixedUpdate(float seconds);

  // --- told by the network; each finds what it belongs to, or is passed over ---
  void OnLoaded(const MediationAdInfo& ad);
  void OnLoadFailed(const std::string& unit);
  Showing* OnDisplayed(const MediationAdInfo& ad);  // null: it was known
  void OnDisplayFailed(const MediationAdInfo& ad);
  Showing* OnReceivedReward(const MediationAdInfo& ad);
  Showing* OnHidden(const MediationAdInfo& ad);
  Showing* Find(const MediationAdInfo& ad);  // the last one shown of this advert

  bool IsAutoRequestOn = false;
  bool IsNewLoading = false;  // loads at once, and again after a failure; else when it is the turn
  const AdFormatSettings Settings;
  BidCorridor Corridor;

 private:
  struct Choice {
    AdRequestData* ready = nullptr;
    std::vector<AdRequestData*> missing;  // to be asked for
    int count = 0;                        // of those that are ready
  };
  Choice Choose(const AdRequestData* turn = nullptr);
  bool IsReady(const AdRequestData& unit) const;
  AdRequestData* Unit(const std::string& id);
  void Load(AdRequestData& unit);
  void Load(const Choice& choice, bool isAfterClose);
  void AutoRequest(float seconds);
  void NoteReturn();
  void End(Showing& showing);

  std::vector<AdRequestData> m_units;
  // Also those of a while ago: the network may come back to them.
  std::vector<std::unique_ptr<Showing>> m_showings;
  std::vector<AdRequestData*> m_deferred;  // to the next step
  double m_now = 0;                        // seconds that the game has run
  double m_lastStep = 0;                   // on the wall
  int m_retryAttempt = 0;
  double m_retryDelay = -1;
  int m_owedRewards = 0;
};

}  // namespace adverts
