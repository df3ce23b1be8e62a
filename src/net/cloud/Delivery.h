#pragma once
// The way of some records up to the cloud, from answer to answer: first whether another phone has written, so that what
// was bought on that one doesn't go under what was won here; then they themselves. It runs beside the game, which may be
// in the background by then, or gone.
//
//   const KnownRecord known = KnownRecord::Of(UserDataType::level_config);
//   const auto delivery = std::make_shared<Delivery>(std::move(texts), known, true);
//   const ServerAnswer answer = co_await Delivery::Run(delivery, owner);
//   if (delivery->HasArrived()) ...
#include <atomic>
#include <memory>
#include <optional>

#include "net/cloud/CloudSyncData.h"
#include "net/QNRequestHelper.h"

namespace net {

class Delivery {
 public:
  struct Text {
    std::string key, text;
  };
  // `known`: of the levels, which every delivery brings along. Together: in one request, if the server can do that.
  // Without texts it only asks.
  Delivery(std::vector<Text> texts, KnownRecord known, bool together)
      : m_texts(std::move(texts)), m_known(known), m_isTogether(together && m_texts.size() > 1) {}

  static engine::Task<ServerAnswer> Run(std::shared_ptr<Delivery> self, engine::CancelToken owner);
  bool IsOver() const { return m_isOver; }  // from any thread. The others once it is

  bool HasArrived() const { return m_at == m_texts.size(); }
  bool IsBehind() const { return m_isBehind; }  // another phone has written: nothing was sent
  bool KnowsTogether() const { return m_knowsTogether; }

 private:
  std::optional<DataRequest> Next(const ServerAnswer& last);
  std::optional<DataRequest> Follow(const ServerAnswer& last);
  DataRequest Request() const;

  const std::vector<Text> m_texts;
  const KnownRecord m_known;
  size_t m_at = 0;
  // After a server has refused to create them all: which one it is asked for, and those that it lacks.
  std::optional<size_t> m_looked;
  std::vector<Text> m_missing;
  bool m_isTogether, m_knowsTogether = true, m_isAsked = false, m_isNew = false, m_isBehind = false,
                     m_isLastTry = false, m_wasRefused = false;
  std::atomic<bool> m_isOver = false;
};

}  // namespace net
