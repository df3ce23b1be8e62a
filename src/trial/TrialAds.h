#pragma once
// Stands in for the networks that sell adverts: it plays house films, out of what the game has, and nobody earns
// anything. On its own it does what the player does: watches to the end, or leaves by the cross.
//
// `--adverts "watched, slow 4, none"` answers in his place, film after film; the last word goes on for all that
// follow. How a film is loaded:
//
//   none        (there is none)        slow 4 (after so many seconds)        silent (no answer ever comes)
//
// and how it is shown:
//
//   watched (to its end)    skipped (by the cross)    late 7 (appears after so many seconds)    fails (doesn't)
//   reward after closing    (the answer comes late)   shown twice (all answers come twice)
//
// With `--adverts` pages come between levels, too, from level 20 on.
#include <deque>
#include <set>

#include "adverts/AdMediation.h"
#include "engine/loop/Task.h"

namespace adverts {

class TrialAds : public NoAdMediation {  // house films earn nothing, so nobody is told of the player
 public:
  explicit TrialAds(const std::string& script = {});
  static void Use(const std::string& script);  // for the rest of this run

  void Initialize(const std::vector<std::string>& units, std::function<void()> then) override;
  void SetExtraParameter(const std::string& key, const std::string& value) override;
  void ShowConsentFlow(std::function<void()> then) override;
  bool IsAskingForConsent() override;
  std::string PurposeConsents() override;
  void Load(ADTypeEnum type, const std::string& unit) override;
  bool IsReady(ADTypeEnum type, const std::string& unit) override;
  void Show(ADTypeEnum type, const std::string& unit, const std::string& placement) override;

 private:
  struct Answer {
    std::string word;
    float seconds = 0;
  };
  Answer Take(bool isLoading);
  engine::Task<> LoadLater(ADTypeEnum type, std::string unit, float seconds);
  engine::Task<> ShowLater(ADTypeEnum type, std::string unit, std::string placement, Answer answer);
  engine::Task<> EndLater(ADTypeEnum type, MediationAdInfo ad, bool isWatched, Answer answer);

  std::deque<Answer> m_script;
  std::map<std::string, MediationAdInfo> m_loaded;  // by unit
  bool m_asksFirst = false;
};

}  // namespace adverts
