#pragma once
// Stands in for the phone's games service: `--games one` says who is signed in there, and without it nobody is. What it
// knows of a player lies in a file beside the device's name, trial_games_one.json, and outlives the player's data.
#include <map>

#include "app/device/GamesService.h"
#include "engine/base/Fields.h"

namespace app {

class TrialGames : public GamesService {
 public:
  explicit TrialGames(const std::string& player = {});
  static void Use(const std::string& player);  // for the rest of this run

  void Authenticate(std::function<void(GamesSignIn)> answer) override;
  GamesPlayer Player() override { return {m_player, m_player}; }
  void RequestProof(std::function<void(std::string)> answer) override;  // tools/serve knows it
  void LoadAchievements(std::function<void(const std::vector<GamesAchievement>&)> answer) override;
  void ReportProgress(const std::string& serviceId, double percent,
                      std::function<void(bool)> answer) override;
  void RecordEvent(const std::string& name, const std::string& property, int value) override;
  void UploadEvents() override {}  // they are written down at once
  void OpenSavedGame(const std::string& name, ChooseSavedGame,
                     std::function<void(std::optional<std::string>)> answer) override;
  void WriteSavedGame(const std::string& name, const std::string& description,
                      const std::string& data) override;
  void DeleteSavedGame(const std::string& name) override;

 private:
  struct SavedGame {
    std::string description, data;
    FIELDS(description, data)
  };
  struct Book {
    std::map<std::string, double> achievements;  // percent, by their ids
    std::map<std::string, int> events;           // sums, by their names
    std::map<std::string, SavedGame> savedGames;
    FIELDS(achievements, events, savedGames)
  };
  std::string BookPath() const;
  void Save() const;

  std::string m_player;
  Book m_book;
};

}  // namespace app
