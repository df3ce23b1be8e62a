#pragma once
// The player's lives: a try costs one, a win gives it back, and one comes back every half hour up to the cap.
//
//   LifeManager& lives = LifeManager::Instance();
//   if (!lives.SpendForTry()) OfferLives();
//
// How many there are stands in the player's data: User::Lives, User::CapOfLife. Main thread only.
#include <string>

#include "core/SingletonBase.h"

namespace rewards {

class LifeManager : public core::SingletonBase<LifeManager> {
 public:
  LifeManager();
  void Init();           // signed in, or back in the game: gives what the time away has brought
  void OnFixedUpdate();  // in every step in which lives come back
  void OnLeave();        // notes what the next start needs to know

  void AddLives(int num, const std::string& fromWay);  // up to the cap
  void LivesToFull(const std::string& fromWay);
  bool SpendLives(int num);        // false, and nothing happens, with too few
  bool SpendForTry();              // one, unless they are unlimited; false with none left
  void NoteTry(bool hasCostLife);  // for one that begins without SpendForTry
  bool HasTryCostLife() const;     // the last one that has begun
  void AddLiveForGameComplete();   // if it has
  bool CheckIsNoLife() const;

  bool IsUnlimitLife() const;
  int UnlimitedSeconds() const;                                      // left; 0 when they aren't
  void AddUnlimitLife(int ID, int num, const std::string& fromWay);  // an item of the catalogue

  float RestoreLifeCountDown() const { return m_restoreLifeTimer; }  // seconds to the next life

  static constexpr float RESTORE_ONE_LIFE_WAIT_TIME = 1800;  // seconds; tools/serve/helpdesk says it, too

 private:
  void RestoreAfterAbsence();
  void KeepRestored() const;
  void WatchUnlimitedLives();
  int MostUnlimitedSeconds() const;  // that can be left, whatever the phone's clock says
  void SetMostUnlimitedSeconds(int seconds);
  void KeepUnlimitedSeconds() const;

  bool StartCountDown = false;
  float m_restoreLifeTimer = RESTORE_ONE_LIFE_WAIT_TIME;
  int m_unlimitedEnd = 0;       // the User::UnlimitedLifeTime that the next one belongs to
  double m_unlimitedUntil = 0;  // by engine::Time::Real
};

}  // namespace rewards
