#pragma once
// Settings that experiments and remote configuration can change, one poster for each group ("topic") of them.
// A feature derives its own and gives every value a default, which holds until the topic is there:
//
//   class Poster_AddSteps : public PosterOf<Poster_AddSteps> {
//    public:
//     Poster_AddSteps() : PosterOf("poster-978m2cge2", "mistrel_add_more_steps") {}
//     bool IsOpen() const { return Switch(false); }
//   };
//   if (Poster_AddSteps::Instance().IsOpen()) ...
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "core/ServiceBase.h"
#include "core/SingletonBase.h"
#include "engine/base/JsonFields.h"

namespace config {

// Where the topics come from.
class RemoteTopics : public core::ServiceBase<RemoteTopics> {
 public:
  // Its values by their keys; null while there is no such topic, or none has been fetched.
  virtual const engine::Json* GetTopic(std::string_view /*posterName*/) { return nullptr; }
  // They are the server's. Its next answer is told to `then`, once; only the last one that asked hears it.
  virtual bool IsFetched(std::string_view posterName) { return GetTopic(posterName); }
  virtual void WhenFetched(std::string_view /*posterName*/, std::function<void()> /*then*/) {}
  virtual void ReportEvent(std::string_view /*eventName*/) {}  // to the experiments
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
  int GetIntValue(std::string_view key, int defaultValue) const;  // of 2.9 the 2
  bool GetBoolValue(std::string_view key, bool defaultValue) const;
  double GetFloatValue(std::string_view key, double defaultValue) const;
  std::string GetStringValue(std::string_view key, std::string_view defaultValue) const;
  bool Switch(bool defaultValue) const { return GetBoolValue("switch", defaultValue); }
  // A record or a list of them, which the topic holds as a text of JSON.
  template <class T>
  T GetJsonValue(std::string_view key, T defaultValue) const {
    T value;
    return ReadJson(key, [&](const engine::Json& json) { engine::FromJson(json, value); })
               ? value
               : std::move(defaultValue);
  }

  // The same for a record that can be stored. `usual` is JSON, too; without it the record is as new.
  template <class Record>
  std::shared_ptr<Record> GetRecord(std::string_view key, std::string_view usual = "{}") const {
    const auto read = [](const engine::Json& json) {
      auto record = std::make_shared<Record>();
      record->FromJson(json);
      return record;
    };
    std::shared_ptr<Record> record;
    ReadJson(key, [&](const engine::Json& json) {
      if (json.IsObject()) record = read(json);
    });
    return record ? record : read(engine::Json::Parse(usual, key));
  }

  // For settings that are stored as texts, or read in a way of their own. A comma after the last member, and members that only
  // newer versions know, do no harm. Throws JsonError.
  static void ReadText(std::string_view text, std::string_view name,
                       const std::function<void(const engine::Json&)>& read);

  bool GotTopic() const { return Topic(); }
  bool IsRemoteValue() const { return GotTopic() && RemoteTopics::Current().IsFetched(PosterName); }
  // The player's group in the experiment: 1024 without a topic, 2048 when that names none.
  int Blank() const;
  void ReportEvent(std::string_view eventName) const { RemoteTopics::Current().ReportEvent(eventName); }

 private:
  const engine::Json* Topic() const;                      // null while there is none
  const engine::Json& Value(std::string_view key) const;  // the null value when it isn't there
  bool ReadJson(std::string_view key, const std::function<void(const engine::Json&)>& read) const;
};

// One that is told about its values, on the main thread, once the tables are loaded.
class PosterBaseForRemoteListener : public PosterBase {
 public:
  using PosterBase::PosterBase;
  void InitSuccess();

  virtual void RemoteValueGet() {}                  // they have been fetched, or were archived
  virtual void InitSuccessUseLocalValue() {}        // those of the phone hold; RemoteValueGet may follow
  virtual void InitSuccessWhileCannotGetTopic() {}  // the defaults hold
};

// All posters of the game.
class PosterBaseManager : public core::SingletonBase<PosterBaseManager> {
 public:
  void MistrelInitSuccess();                           // once the topics and the tables are there
  void GetPosterBlank(engine::Json& eventData) const;  // adds the player's groups to a report

  static bool List(PosterBase& (*instance)());

 private:
  friend class core::SingletonBase<PosterBaseManager>;
  PosterBaseManager();
  std::vector<PosterBase*> m_posters;  // by their names
};

// The one instance of a poster, which has its place in the list of all.
template <class Self, class TBase = PosterBase>
class PosterOf : public TBase, public core::SingletonBase<Self> {
 protected:
  template <class... Args>
  explicit PosterOf(Args&&... args) : TBase(std::forward<Args>(args)...) {
    static_cast<void>(s_isListed);
  }

 private:
  static inline const bool s_isListed =
      PosterBaseManager::List([]() -> PosterBase& { return core::SingletonBase<Self>::Instance(); });
};

}  // namespace config
