#pragma once
// The phone's games service: who the player is there, to all games, with achievements, statistics and saved games that
// outlive the phone. The phone's own layer hands one in before the game starts; on a desktop TrialGames stands in for
// it. The game asks account/gamecenter/, not this.
//
// All answers come on the main thread, soon or late or never.
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "core/OutsideService.h"

namespace app {

enum class GamesSignIn { Success, Canceled, Failed };

struct GamesPlayer {
  std::string id, name;
};

struct GamesAchievement {
  std::string serviceId;
  bool isCompleted = false;
  double percentCompleted = 0;
};

// Two phones have written the same saved game without a word to each other: chooses what stays.
using ChooseSavedGame = std::function<const std::string&(const std::string& base, const std::string& remote)>;

class GamesService : public core::OutsideService<GamesService, class NoGames> {
 public:
  // Without a word to the player, who has agreed to it for all games.
  virtual void Authenticate(std::function<void(GamesSignIn)> answer) = 0;
  virtual GamesPlayer Player() = 0;  // once signed in
  // For the account server, which asks the service whose it is. It holds for one request; empty: there is none.
  virtual void RequestProof(std::function<void(std::string)> answer) = 0;

  virtual void LoadAchievements(std::function<void(const std::vector<GamesAchievement>&)> answer) = 0;
  virtual void ReportProgress(const std::string& serviceId, double percent,
                              std::function<void(bool)> answer) = 0;
  virtual void RecordEvent(const std::string& name, const std::string& property, int value) = 0;
  virtual void UploadEvents() = 0;

  // What the service itself has, never a copy on the phone; empty text: there is none yet. None: it can't be had.
  virtual void OpenSavedGame(const std::string& name, ChooseSavedGame choose,
                             std::function<void(std::optional<std::string>)> answer) = 0;
  // After it was opened.
  virtual void WriteSavedGame(const std::string& name, const std::string& description,
                              const std::string& data) = 0;
  virtual void DeleteSavedGame(const std::string& name) = 0;
};

class NoGames : public GamesService {
 public:
  void Authenticate(std::function<void(GamesSignIn)> answer) override { answer(GamesSignIn::Failed); }
  GamesPlayer Player() override { return {}; }
  void RequestProof(std::function<void(std::string)> answer) override { answer({}); }
  void LoadAchievements(std::function<void(const std::vector<GamesAchievement>&)>) override {}
  void ReportProgress(const std::string&, double, std::function<void(bool)> answer) override {
    answer(false);
  }
  void RecordEvent(const std::string&, const std::string&, int) override {}
  void UploadEvents() override {}
  void OpenSavedGame(const std::string&, ChooseSavedGame,
                     std::function<void(std::optional<std::string>)> answer) override {
    answer({});
  }
  void WriteSavedGame(const std::string&, const std::string&, const std::string&) override {}
  void DeleteSavedGame(const std::string&) override {}
};

}  // namespace app
