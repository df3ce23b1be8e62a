#include "net/cloud/Delivery.h"

#include "engine/base/Guard.h"
#include "net/cloud/CloudRecords.h"

namespace net {

using storage::UserDataType;

namespace {

const CsDataBase& Levels() { return *CloudRecords::All().Find(UserDataType::level_config); }

DataRequest QuestionFor(std::string key) { return {RequestDbMethod::GetStorage, {}, std::move(key)}; }
DataRequest Question() { return QuestionFor(Levels().Server_Key()); }

// Texts and keys need no escaping.
std::string ItemOf(const Delivery::Text& item) {
  return R"({"category":1,"content_key":")" + item.key + R"(","content_value":")" + item.text + R"("})";
}

}  // namespace

engine::Task<ServerAnswer> Delivery::Run(std::shared_ptr<Delivery> self, engine::CancelToken owner) {
  const auto next = [self](const ServerAnswer& last) { return self->Next(last); };
  const ServerAnswer answer = co_await QNRequestHelper::Instance().DoRequestsInTurn(Question(), next, owner);
  self->m_isOver = true;  // also if nothing could be asked
  co_return answer;
}

std::optional<DataRequest> Delivery::Next(const ServerAnswer& last) {
  std::optional<DataRequest> following;
  engine::Guarded("bringing records to the cloud", [&] { following = Follow(last); });
  if (!following) m_isOver = true;
  return following;
}

// Without an answer nothing is sent. Then all is done once more: in the background there may be no later try.
std::optional<DataRequest> Delivery::Follow(const ServerAnswer& last) {
  const bool hasFailed = !last.ok || last.httpCode >= 500;
  if (hasFailed && !std::exchange(m_isLastTry, true)) {
    m_isAsked = m_isNew = m_wasRefused = false;
    m_at = 0;
    m_looked.reset(), m_missing.clear();
    return Question();
  }
  const bool isMissing = last.Says("item_not_found");
  const bool isNone = last.httpCode == 404 || last.httpCode == 405;
  if (!std::exchange(m_isAsked, true)) {
    if (!last.IsDone() && !isMissing) return std::nullopt;
    if (!isMissing) {
      const engine::Json json = engine::Json::Parse(last.text, "levels in the cloud");
      const std::string bytes = Levels().ReadServerData(json["storage"]["content_value"].AsString());
      // One without a version is known by its content alone, until that changes here.
      m_isBehind = CloudVersion::Of(bytes).number != 0 && m_known.IsNews(bytes);
    }
    if (m_isBehind || m_texts.empty()) return std::nullopt;
  } else if (m_looked) {
    if (!last.IsDone() && !isMissing) return std::nullopt;
    if (isMissing) m_missing.push_back(m_texts[*m_looked]);
    if (++*m_looked < m_texts.size()) return QuestionFor(m_texts[*m_looked].key);
    m_looked.reset();
    if (m_missing.empty()) return std::nullopt;  // it has refused something else
  } else if (m_isNew && m_isTogether && last.IsDone() && !m_missing.empty()) {
    m_missing.clear();  // they are there now, and all of them go once more
    m_isNew = false;
  } else if (m_isNew && m_isTogether && !last.IsDone() && !isNone && !std::exchange(m_wasRefused, true)) {
    m_looked = 0;  // some of them are there already
    return QuestionFor(m_texts[0].key);
  } else if (isMissing && !m_isNew) {
    m_isNew = true;
  } else if (isNone && m_isTogether) {
    m_isTogether = m_knowsTogether = m_isNew = false;
  } else if (last.IsDone()) {
    m_isNew = false;
    m_at = m_isTogether ? m_texts.size() : m_at + 1;
    if (HasArrived()) return std::nullopt;
  } else {
    return std::nullopt;
  }
  return Request();
}

DataRequest Delivery::Request() const {
  if (!m_isTogether) {
    const Text& item = m_texts[m_at];
    if (m_isNew) return {RequestDbMethod::CreateStorage, ItemOf(item)};
    return {RequestDbMethod::UpdateStorage, R"({"category":1,"content_value":")" + item.text + R"("})",
            item.key};
  }
  std::string items;
  for (const Text& item : m_missing.empty() ? m_texts : m_missing)
    items += (items.empty() ? "" : ",") + ItemOf(item);
  return {m_isNew ? RequestDbMethod::CreateStorageInBulk : RequestDbMethod::UpdateStorageInBulk,
          R"({"storages":[)" + items + "]}"};
}

}  // namespace net
