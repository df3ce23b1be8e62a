#include "experiments/TopicConfigs.h"

#include "engine/base/Guard.h"

namespace experiments {

using core::DateTime;

namespace {

// Take uses this to tell a rule's id from the id of a case that the phone had chosen.
bool IsRule(std::string_view caseId) { return caseId.starts_with(wire::RulePrefix); }

// Those of `records` that `isGone` says so of.
template <class Records, class IsGone>
std::vector<std::string> KeysOf(const Records& records, IsGone isGone) {
  // The keys are copied out first and removed by the caller afterwards, so that the table doesn't
  // change while it is walked.
  std::vector<std::string> keys;
  for (const auto& [key, record] : records) {
    if (isGone(key)) keys.push_back(key);
  }
  return keys;
}

}  // namespace

// The tables may already hold topics, so their values are ready before TakeLocal or an answer
// comes.
TopicConfigs::TopicConfigs(Memory& memory) : m_memory(memory) {
  for (const auto& [id, topic] : memory.defaultCases.All()) Merge(id);
}

// A topic needs both a default case and a meta. If either is lacking its merged values go, and
// Values returns null for it.
void TopicConfigs::Merge(const std::string& topicId) {
  const TopicCase* ofGame = m_memory.defaultCases.Find(topicId);
  if (!ofGame || !m_memory.topicMetas.Find(topicId)) {
    m_merged.erase(topicId);
    return;
  }
  // A fresh entry also resets isOfServer and isNoted, so the case is noted anew after each merge.
  Merged& merged = m_merged[topicId] = {ofGame->KeyToXMap};
  if (const TopicCase* ofServer = m_memory.remoteCases.Find(topicId)) {
    merged.isOfServer = true;
    // Name by name, not as a whole: defaults {a: 1, b: 2} under {b: 3, c: 4} give {a: 1, b: 3, c:
    // 4}.
    for (const auto& [name, value] : ofServer->KeyToXMap.Members()) merged.values.Set(name, value);
  }
}

const Json* TopicConfigs::Values(std::string_view topicId) {
  const auto at = m_merged.find(topicId);
  if (at == m_merged.end()) return nullptr;
  // The player counts as being in a case once its values are read. Note finds the entry already
  // there and inserts nothing, so the iterator stays good.
  if (!at->second.isNoted) Note(at->first);
  return &at->second.values;
}

// True for a case that the phone chose as well, since UseLocalCases puts it among the remote ones.
// Between Take and Use it still tells of the earlier state.
bool TopicConfigs::IsRemote(std::string_view topicId) const {
  const auto at = m_merged.find(topicId);
  return at != m_merged.end() && at->second.isOfServer;
}

// A default case is the player's only as long as there is no other.
void TopicConfigs::Note(const std::string& topicId) {
  m_merged[topicId].isNoted = true;
  const TopicCase* ofServer = m_memory.remoteCases.Find(topicId);
  // Values and Use come here only for topics with merged values, which have a default case to fall
  // back on; UseLocalCases has just put a remote one.
  const TopicCase& now = ofServer ? *ofServer : *m_memory.defaultCases.Find(topicId);
  const CurrentCase* before = m_memory.currentCases.Find(topicId);
  // With A noted before, a default case leaves A standing, and a server's B replaces it. With
  // nothing noted before, even the default is written.
  if (before && (now.IsDefault || now.CaseId == before->CaseId)) return;
  m_memory.currentCases.Put({.TopicId = topicId, .IsDefault = now.IsDefault, .CaseId = now.CaseId});
}

void TopicConfigs::WhenFetched(std::string_view topicId, Listener then) {
  m_listeners.insert_or_assign(std::string(topicId), std::move(then));
}

// ---------------------------------------------------------------- what came with the game

// What the phone chose, unless a server has said something else since.
void TopicConfigs::EndTests(const LocalTestSets& tests) {
  const auto isOver = [&](const std::string& id) { return !tests.TopicIdToTestSets.contains(id); };
  for (const std::string& id : KeysOf(m_memory.localCases.All(), isOver)) {
    // Copied, because the record it belongs to is removed two lines below.
    const std::string chosen = m_memory.localCases.Find(id)->CaseId;
    const TopicCase* now = m_memory.remoteCases.Find(id);
    m_memory.localCases.Remove({id});
    // If the phone chose A and A is still in use, the topic loses all its records and starts again
    // from its default. If the server has since said B, only the phone's choice goes.
    if (!now || now->CaseId != chosen) continue;
    m_memory.remoteCases.Remove({id}), m_memory.currentCases.Remove({id}), m_memory.updateInfos.Remove({id});
  }
}

void TopicConfigs::TakeLocal(const LocalConfig& config) {
  // Has to come first: it may remove update infos, and the loop below makes new ones for topics
  // that have none.
  EndTests(config.TestSets);
  std::set<std::string, std::less<>> ids;
  std::vector<TopicMeta> metas;
  std::vector<TopicCase> cases;
  std::vector<TopicUpdateInfo> infos;
  for (const Topic& topic : config.Topics) {
    const TopicCase& each = topic.Case;
    // Of topics with the same id the first one counts, with its meta.
    if (!ids.insert(each.TopicId).second) continue;
    metas.push_back(topic.Meta);
    cases.push_back(each);
    if (!m_memory.updateInfos.Find(each.TopicId)) {
      infos.push_back(
          {.TopicId = each.TopicId, .CaseId = each.CaseId, .IsDefault = true, .ConfigId = each.ConfigId});
    }
  }
  const auto isGone = [&](const std::string& id) { return !ids.contains(id); };
  const auto clean = [&](auto& table) { table.Remove(KeysOf(table.All(), isGone)); };
  // With no topics at all, every key would count as gone and the tables would be emptied.
  if (!ids.empty()) {
    clean(m_memory.topicMetas), clean(m_memory.defaultCases), clean(m_memory.localCases);
    clean(m_memory.remoteCases), clean(m_memory.currentCases), clean(m_memory.updateInfos);
  }
  m_memory.topicMetas.Put(std::move(metas));
  m_memory.defaultCases.Put(std::move(cases));
  m_memory.updateInfos.Put(std::move(infos));
  m_merged.clear();
  for (const std::string& id : ids) Merge(id);
}

void TopicConfigs::ChooseLocalCases(const LocalConfig& config, const LocalTests::Facts& facts) {
  // Fill has to have drawn the segment before this; without one it is 0.
  const int segment = int(IntOf(m_memory.shared[keys::VxSegment]).value_or(0));
  for (const Topic& topic : config.Topics) {
    const std::string& id = topic.Case.TopicId;
    const auto sets = config.TestSets.TopicIdToTestSets.find(id);
    const bool isOurs =
        topic.Meta.TopicType == TopicType::LOCAL_LIFE_TIME && sets != config.TestSets.TopicIdToTestSets.end();
    // One that is there was chosen by a first start that didn't come to its end.
    if (!isOurs || m_memory.localCases.Find(id)) continue;
    // When no case is chosen nothing is put, and the topic stays with its default.
    if (const TopicCase* chosen = LocalTests::Choose(sets->second, facts, segment))
      m_memory.localCases.Put(*chosen);
  }
}

std::vector<std::string> TopicConfigs::UseLocalCases() {
  std::vector<std::string> topics;
  for (const auto& [id, chosen] : m_memory.localCases.All()) {
    // What is already among the remote cases goes before the phone's choice.
    if (m_memory.remoteCases.Find(id)) continue;
    m_memory.remoteCases.Put(chosen);
    m_memory.updateInfos.Put({.TopicId = id, .CaseId = chosen.CaseId, .ConfigId = chosen.ConfigId});
    Merge(id);
    Note(id);
    topics.push_back(id);
  }
  return topics;
}

// ---------------------------------------------------------------- what the server says

// Once a day, and whenever the game has said something new of the player.
std::vector<VxServer::ToDownloadTopic> TopicConfigs::ToDownload() const {
  const bool isAsked = m_memory.account[keys::HasUserRefreshConfigRequest].AsBool();
  const DateTime today = DateTime::Now().Date();
  std::vector<VxServer::ToDownloadTopic> topics;
  for (const auto& [id, meta] : m_memory.topicMetas.All()) {
    const TopicUpdateInfo* info = m_memory.updateInfos.Find(id);
    if (!info) continue;
    const auto isOld = [&] {
      // The time is kept in UTC, but the day is the player's: a fetch at 23:50 local time is old
      // at 00:10.
      const DateTime& last = info->LastFetchSuccessTime;
      return last == DateTime::MinValue() || last.ToLocalTime().Date() < today;
    };
    if (isAsked || info->IsDefault || isOld()) topics.push_back({id, info->CaseId, info->ConfigId});
  }
  return topics;
}

TopicConfigs::News TopicConfigs::Take(const std::vector<VxServer::ToDownloadTopic>& asked,
                                      const std::vector<Topic>& topics) {
  News news;
  std::vector<TopicCase> changed;
  std::set<std::string, std::less<>>& brought = news.brought;
  for (const Topic& topic : topics) {
    const TopicCase& now = topic.Case;
    // The loop compares with the earlier cases, so the new ones are put only after it. A topic
    // without a meta is stored too, but is no news.
    const TopicCase* before = m_memory.remoteCases.Find(now.TopicId);
    const TopicMeta* meta = m_memory.topicMetas.Find(now.TopicId);
    brought.insert(now.TopicId);
    news.isFirst |= meta && !before;
    news.isOther |= meta && (!before || !(*before == now));
    const bool isLocal = meta && meta->TopicType == TopicType::LOCAL_LIFE_TIME;
    // If the phone had chosen A and the server answers with a rule's id, fixedCases maps A to that
    // id.
    if (isLocal && before && IsRule(now.CaseId) && !before->CaseId.empty() && !IsRule(before->CaseId))
      news.fixedCases[before->CaseId] = now.CaseId;
    if (meta && !topic.Meta.Tags.empty()) {
      TopicMeta tagged = *meta;
      tagged.Tags = topic.Meta.Tags;
      m_memory.topicMetas.Put(std::move(tagged));
    }
    // An empty hash proves nothing, so such a case is written again.
    const bool isSame = before && !before->Hash.empty() && before->Hash == now.Hash;
    if (!isSame) changed.push_back(now);
  }
  m_memory.remoteCases.Put(changed);

  std::vector<TopicUpdateInfo> infos;
  for (const VxServer::ToDownloadTopic& each : asked) {
    TopicUpdateInfo info{.TopicId = each.TopicId, .IsDefault = true};
    if (const TopicUpdateInfo* known = m_memory.updateInfos.Find(each.TopicId)) info = *known;
    if (brought.contains(each.TopicId)) {
      // Each topic brought was either just put or is there with the same hash, so there is a
      // record to find.
      const TopicCase& now = *m_memory.remoteCases.Find(each.TopicId);
      info.CaseId = now.CaseId, info.ConfigId = now.ConfigId, info.IsDefault = false;
    }
    // Topics that the answer left out get the time too, or they would count as old all day. Their
    // case stays as it was.
    info.LastFetchSuccessTime = DateTime::UtcNow();
    infos.push_back(std::move(info));
  }
  m_memory.updateInfos.Put(std::move(infos));

  return news;
}

void TopicConfigs::Use(const std::set<std::string, std::less<>>& brought) {
  // All topics are merged before the first listener runs, so a listener may read others of the
  // same answer and get their new values.
  for (const std::string& id : brought) {
    Merge(id);
    if (m_merged.contains(id)) Note(id);
  }
  for (const std::string& id : brought) {
    // Taken out before the call: it runs once, and may register again for the same topic from
    // within.
    const auto listener = m_listeners.extract(id);
    if (listener) engine::Guarded(id, listener.mapped());
  }
}

}  // namespace experiments
