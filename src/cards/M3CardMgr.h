#pragma once
// Cards between players. Who asks the team for one gets it from whoever has it twice, and any double can be given to a
// friend or a member.
//
//   M3CardMgr& trade = M3CardMgr::Instance();
//   if (trade.CanHelp(message)) trade.Help(message);
//   trade.Give(member.user_id, cardId);
//
// What the server hasn't answered yet stays promised, and is asked for again with the next connection: neither gives a
// card twice, nor loses one that has come.
#include "core/SingletonBase.h"
#include "engine/loop/Task.h"
#include "social/teams/M3ChatInfo.h"
#include "storage/StorageModule.h"

namespace ui {
class IUICtrlBase;
}

namespace cards {

struct CardPromise : storage::Record {
  storage::StorageField<std::string> id{this, "id", 1};  // of the request that it answers, or its own
  storage::StorageField<int> cardId{this, "cardId", 2};
  // Who gets it, or gave it; empty in an answer.
  storage::StorageField<std::string> userId{this, "userId", 3};
  storage::StorageField<std::string> userName{this, "userName", 4};
  storage::StorageField<int> alike{this, "alike", 5, 1};  // such gifts of his that waited then
};

struct CardTradeData : storage::StorageModule<CardTradeData> {
  static constexpr auto ModuleKey = "CardTradeData";
  static constexpr auto Cloud = storage::UserDataType::collect_cards;
  storage::StorageList<CardPromise> giving{this, "giving", 200};
  storage::StorageList<CardPromise> taking{this, "taking",
                                           201};  // one that the server was asked to hand over
  // Own wishes, until the server has taken them back.
  storage::StorageList<std::string> granted{this, "granted", 202};
  storage::StorageField<bool> card_thanks_first_jump_done{this, "card_thanks_first_jump_done", 203};
};

class M3CardMgr : public core::SingletonBase<M3CardMgr> {
 public:
  void OnConnected();

  void AskTeam(int cardId);                          // tells the player why not, when he may not
  static int CountPromised(int cardId);              // copies that are on their way to others
  bool CanGive(int cardId);                          // a double that isn't promised, and a gift is left today
  void Give(const std::string& userId, int cardId);  // SendCardSuccess or SendCardFail follows
  bool CanHelp(const social::M3ChatInfo& request);
  void Help(const social::M3ChatInfo& request);
  void OnChat();  // wishes that nobody has answered for long are granted by simulated members

 private:
  friend class core::SingletonBase<M3CardMgr>;
  M3CardMgr();
  engine::Task<> Ask(int cardId);
  engine::Task<> Keep(std::string promise);
  engine::Task<> KeepOrTell(std::string promise);
  void Settle(const std::string& promise, bool isDone);
  void OnGifts(const engine::Json&) { Fetch(m_connection.Token()).Start(); }
  engine::Task<> Fetch(engine::CancelToken connection);
  bool Take(const CardPromise& gift);  // true: the album lacked it
  engine::Task<> Withdraw(std::string wish);
  using Giver = std::pair<std::string, std::string>;  // id and name
  void Show();
  ui::IUICtrlBase* ShowNext();
  engine::CancelSource m_connection;
  bool m_isFetching = false;
  struct Unseen {  // in the album; its page is still to come
    int card;
    Giver giver;
    bool isFirst;
  };
  std::vector<Unseen> m_unseen;
};

}  // namespace cards
