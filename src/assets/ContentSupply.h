#pragma once
// What may still have to come from the content server. Until packages are downloaded all content is on the
// phone: everything is ready and nothing needs fetching.
#include <string>
#include <string_view>

#include "engine/loop/Task.h"

namespace assets {

enum class DownloadPriority { Low, Normal };

class ContentSupply {
 public:
  virtual ~ContentSupply() = default;

  virtual bool IsNeedDownload(std::string_view /*assetName*/) { return false; }
  virtual engine::Task<bool> DownloadAsset(std::string /*assetName*/) { co_return true; }

  // Of what the game can't start without; 1 when all of it is there.
  virtual float FirstPackageProgress() { return 1; }

  // A group is a set of assets that are fetched together.
  virtual bool IsGroupValid(std::string_view /*groupName*/) { return true; }
  virtual bool IsGroupReady(std::string_view /*groupName*/) { return true; }
  // The same for what nobody waits for, as his place: after an update of the game its old pictures do, until the next
  // start.
  virtual bool IsGroupHere(std::string_view groupName) { return IsGroupReady(groupName); }
  virtual engine::Task<bool> DownloadGroup(std::string /*groupName*/, DownloadPriority, bool /*again*/) {
    co_return true;
  }
  virtual void DeleteGroup(std::string_view /*groupName*/) {}  // frees its space; it can be fetched again
};

void ForgetSprites();  // newer ones are here: whoever asks again gets them

}  // namespace assets
