#pragma once
// A package as this phone has it: what of its newest version is here, and how the rest comes. Each group is a file;
// what was fetched is found by its content, checked, and only then takes its place. An older one of a group stays in
// use until the newer one was opened and is whole.
#include <optional>
#include <set>
#include <string>
#include <unordered_map>

#include "assets/ContentSupply.h"
#include "assets/served/ContentManifest.h"

namespace engine {
class Package;
}

namespace assets {

struct ContentServers {
  std::vector<std::string> addresses;  // the first that answers counts
  std::string versionCode;             // of the contents that this build can read
};

class ServedPackage {
 public:
  ServedPackage(std::string_view name, ContentServers servers);
  ~ServedPackage();

  // Mounts what was fetched in earlier runs. False when the game came with all of it, and nothing is to be fetched.
  bool Begin();

  bool Has(const std::string& group) const { return m_kept.newest.groups.contains(group); }
  bool IsHere(const std::string& group) const;      // in some version
  bool IsOutdated(const std::string& group) const;  // that of an earlier game, which this one has repainted
  bool IsFetched(const std::string& group) const { return m_mounted.contains(group); }
  bool IsNewest(const std::string& group) const;    // in use
  bool CanBeTaken(const std::string& group) const;  // the newest one lies on the phone, or came with the game
  std::vector<std::string> Groups() const;
  const std::string* GroupOf(std::string_view asset) const;  // null: it came with the game
  float Progress(const std::string& group) const;            // of its file, from 0 to 1

  engine::Task<std::string> AskVersion();         // what the server says now; empty when none answers
  engine::Task<bool> Learn(std::string version);  // what that version consists of

  // Brings the newest file of the group to the phone. Who asks for one that is on its way waits with the others.
  engine::Task<bool> Fetch(std::string group, DownloadPriority priority, bool again);
  engine::Task<bool> Take(std::string group);  // from now on its assets are found, in place of an older one's
  void Delete(const std::string& group);
  void DeleteFile(const std::string& path);  // of a group, if it is in use: it comes again
  void Refuse(const std::string& group);     // this game can't use that version of it: it isn't fetched again

 private:
  struct Kept {
    std::string builtIn;                      // version of what came with the game, which names newer ones
    ContentManifest newest;                   // that was heard of
    std::map<std::string, std::string> used;  // by group the digest of its file
    std::vector<std::string> outdated;        // of these, what the game was updated without
    std::string versionCode;                  // of the game that has refused these digests
    std::vector<std::string> refused;
    FIELDS(builtIn, newest, used, outdated, versionCode, refused)
  };
  bool IsBuiltIn(const std::string& group) const;  // in its newest version
  std::string PathOf(const std::string& digest) const { return m_folder + digest + ".ab"; }
  void MountKept(const std::string& group);
  void Use(const std::string& group, const std::string& digest, std::unique_ptr<engine::Package> package);
  void Adopt(ContentManifest newest);
  void Keep();
  void Clean();
  bool IsRefused(const std::string& group) const;
  void Forget(const std::string& digest);                                            // its file, too
  engine::Task<std::string> Read(std::string file, float seconds, int64_t longest);  // these for each server
  engine::Task<bool> FetchFile(ServedGroup group, DownloadPriority priority);

  const std::string m_name, m_folder;
  const ContentServers m_servers;
  ContentManifest m_builtIn;
  Kept m_kept;
  std::set<std::string> m_mounted, m_onTheirWay;
  std::set<std::string> m_here;            // digests of the newest files that lie on the phone
  std::map<std::string, double> m_failed;  // when, in real seconds
  std::unordered_map<std::string, std::string> m_groupOf;  // of each asset that isn't built in
  engine::CancelSource m_life;
};

}  // namespace assets
