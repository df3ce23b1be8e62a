#pragma once
// Which values each topic has for this player: those of the case that came with the game, and over them those
// of the case that the server has put the player in. They stay over restarts, and without a connection.
#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "experiments/Memory.h"
#include "experiments/VxServer.h"

namespace experiments {

class TopicConfigs {
 public:
  explicit TopicConfigs(Memory& memory);

  // Null for a topic that didn't come with the game. Valid until the next answer.
  const Json* Values(std::string_view topicId);
  bool IsRemote(std::string_view topicId) const;  // they are of a case that the server has chosen
  using Listener = std::function<void()>;
  // Once, with the next answer that brings it. Takes the place of an earlier one.
  void WhenFetched(std::string_view topicId, Listener then);

  void TakeLocal(const LocalConfig& config);  // another one than before: what isn't in it any more goes
  void ChooseLocalCases(const LocalConfig& config, const LocalTests::Facts& facts);  // at the first start
  std::vector<std::string> UseLocalCases();  // where there is no other; returns their topics

  std::vector<VxServer::ToDownloadTopic> ToDownload() const;
  struct News {
    bool isFirst = false;                           // for topics that had nothing of the server's
    bool isOther = false;                           // the player is in another case than before
    std::set<std::string, std::less<>> brought;     // all topics of the answer
    std::map<std::string, std::string> fixedCases;  // the server's, by those that the phone had chosen
  };
  // Keeps them. The game has their values with Use: once they are on the disk, so that a crash takes none
  // back.
  News Take(const std::vector<VxServer::ToDownloadTopic>& asked, const std::vector<Topic>& topics);
  void Use(const std::set<std::string, std::less<>>& brought);

 private:
  void EndTests(const LocalTestSets& tests);  // those that aren't among them any more
  struct Merged {
    Json values;
    bool isOfServer = false;  // some of them are
    bool isNoted = false;     // that the player is in this case
  };
  void Merge(const std::string& topicId);
  void Note(const std::string& topicId);

  struct Hash : std::hash<std::string_view> {
    using is_transparent = void;
  };
  std::unordered_map<std::string, Merged, Hash, std::equal_to<>> m_merged;
  std::map<std::string, Listener, std::less<>> m_listeners;
  Memory& m_memory;
};

}  // namespace experiments
