#pragma once
// Settings that experiments and remote configuration can change, one poster for each group ("topic") of them.
// A feature derives its own and gives every value a default, which holds until the topic is there:
//
//   class Poster_AddSteps : public PosterBase, public core::SingletonBase<Poster_AddSteps> {
//    public:
//     Poster_AddSteps() : PosterBase("poster-978m2cge2", "mistrel_add_more_steps") {}
//     bool IsOpen() const { return Switch(false); }
//   };
#include <string>
#include <string_view>

#include "core/ServiceBase.h"
#include "engine/base/Json.h"

namespace config {

// Where the topics come from.
class RemoteTopics : public core::ServiceBase<RemoteTopics> {
 public:
  // Its values by their keys; null while there is no such topic, or none has been fetched.
  virtual const engine::Json* GetTopic(std::string_view /*posterName*/) { return nullptr; }
};

class PosterBase {
 public:
  explicit PosterBase(const char* posterName, const char* esKeyForBlank = "", bool isTopicArchived = false)
      : PosterName(posterName), ESKeyForBlank(esKeyForBlank), IsTopicArchived(isTopicArchived) {}
  virtual ~PosterBase() = default;

  const char* const PosterName;     // of its topic
  const char* const ESKeyForBlank;  // names the player's group in reports; empty: it isn't reported
  const bool IsTopicArchived;       // the experiment is over: the defaults hold for good

  // The default, too, when the topic holds something of another kind.
  int GetIntValue(std::string_view key, int defaultValue) const;
  bool GetBoolValue(std::string_view key, bool defaultValue) const;
  std::string GetStringValue(std::string_view key, std::string_view defaultValue) const;
  bool Switch(bool defaultValue) const { return GetBoolValue("switch", defaultValue); }

 private:
  const engine::Json& Value(std::string_view key) const;  // the null value when it isn't there
};

// One that is told when its values have arrived, or were archived.
class PosterBaseForRemoteListener : public PosterBase {
 public:
  using PosterBase::PosterBase;
  virtual void RemoteValueGet() {}
};

}  // namespace config
