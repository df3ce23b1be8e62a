#pragma once
// Content that comes while the game runs: art of events and areas, newer tables, and levels. What came with the game
// is used until then. Files are fetched from the build's content servers, and nothing in them is run.
//
//   ./serve --packages FOLDER       stands in for such a server; tools/pack --served FOLDER writes what it offers
//
// Where the game's own package holds everything, as that of ./play does, there is nothing to fetch.
#include "assets/served/ServedPackage.h"

namespace assets {

class ServedContent : public ContentSupply {
 public:
  using IsConnected = bool (*)();              // whether a question can reach a server
  static void Begin(IsConnected isConnected);  // before any table is read
  static void UseServer(std::string address);  // in place of the build's own; before that
  static ServedContent* Current();             // null where nothing is fetched

  // The start waits for what its next screen lacks, all in all no longer than some seconds.
  static engine::Task<> BeforeTables();                   // newer ones, if they are on their way
  static engine::Task<> BeforeScreen(std::string group);  // its art
  static void BringFirst(const std::string& group);       // the newest there is; nobody waits for it

  // Asks what there is now, unless it has done so a moment ago, and brings newer versions of what is here.
  engine::Task<> Update();

  // --- levels, which come for each group of players; who has none of his own gets those of group 0 ---
  engine::Task<> UpdateLevels(int playersGroup);
  bool AreLevelsComing() const { return m_areLevelsComing; }
  bool HasNewLevels() const { return m_levels.CanBeTaken(kLevels); }
  engine::Task<bool> TakeNewLevels();  // the tables of levels are to be read again then
  // One can't be read: those that came with the game are used again. False: they are already.
  bool DropLevels();

  // Of a list "3,A,7,B" for the group 7: B; empty when it names none.
  static std::string DecodeRemoteLevelVersion(std::string_view list, std::string_view playersGroup);

  // --- ContentSupply ---
  bool IsNeedDownload(std::string_view assetName) override;
  engine::Task<bool> DownloadAsset(std::string assetName) override;
  float FirstPackageProgress() override;
  bool IsGroupReady(std::string_view groupName) override;
  bool IsGroupHere(std::string_view groupName) override;
  engine::Task<bool> DownloadGroup(std::string groupName, DownloadPriority priority, bool again) override;
  void DeleteGroup(std::string_view groupName) override { m_first.Delete(std::string(groupName)); }

  explicit ServedContent(const std::vector<std::string>& servers);
  ~ServedContent() override;

 private:
  static inline const std::string kLevels = "levels", kFirst{FirstGroup};
  engine::Task<> Await(std::string group);
  engine::Task<> Bring(std::string group);

  ServedPackage m_first, m_levels;
  double m_askedAt = -1e9, m_levelsAskedAt = -1e9;  // real seconds
  bool m_isAsking = false, m_isAskingForLevels = false, m_areLevelsComing = false;
  std::set<std::string> m_standsIn;  // groups of which older pictures do for this run
  std::set<std::string> m_coming;    // for which the start may wait
  std::string m_awaited;             // the one for which it does
  float m_patience = 5;              // seconds that are left to it
  engine::CancelSource m_life;
};

}  // namespace assets
