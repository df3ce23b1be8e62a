/*
 * Turns the Base64 texts of the old layout into protobuf messages, writes two kinds of them to the
 * log and takes operation numbers apart. Each Deserialize goes through one ConfBinaryHelper from
 * front to back, so the order of the set calls is the layout itself: swapping two of them, or
 * reading another width, shifts all that follows. A short text doesn't fail for that; its missing
 * numbers overwrite the fields with 0.
 */
#include "records/LegacyRecords.h"

#include "core/Encoding.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "records/AbyssalGemQuest.pb.h"
#include "records/Bingo.pb.h"
#include "records/CoinBonanza.pb.h"
#include "records/ConfBinaryHelper.h"
#include "records/OperationsRecord.pb.h"
#include "records/ServerMiniBuild.pb.h"
#include "records/TennisDuel.pb.h"

namespace Game::Proto {
namespace {

using engine::Format;

void ReadList(ConfBinaryHelper& in, google::protobuf::RepeatedField<int32_t>& list) {
  // Without this, filling a record twice would append the second list to the first.
  list.Clear();
  // ReadCount has already limited the number to what the bytes left can hold, so a damaged count
  // can't make this loop run on. At the end of the text the list stays empty.
  for (int count = in.ReadCount(); count > 0; --count) list.Add(in.ReadInt());
}

const char* Name(bool value) { return value ? "True" : "False"; }

}  // namespace

void Deserialize(ConfAbyssalGemQuestData& record, std::string_view text) {
  ConfBinaryHelper in(core::Base64Decode(text));
  record.set_dataupdatetime(in.ReadInt());
  record.set_queststate(in.ReadInt());
  record.set_starttime(in.ReadInt());
  record.set_passlevelcount(in.ReadInt());
  record.set_eventloop(in.ReadInt());
  record.set_personaleventloop(in.ReadInt());
  record.set_personalenterloop(in.ReadInt());
  record.set_remainplayernumber(in.ReadInt());
  record.set_coinsclaim(in.ReadInt());
  record.set_coinsconsume(in.ReadInt());
  record.set_finalrewardplayernumber(in.ReadInt());
  record.set_personalclickstartcount(in.ReadInt());
  record.set_dailytry(in.ReadInt());
  record.set_remainplayernumber_lastround(in.ReadInt());
  ReadList(in, *record.mutable_randomheadidlist());
  record.set_continuousentercount(in.ReadInt());
  record.set_lastenterloop(in.ReadInt());
  record.set_gotrewardcount(in.ReadInt());
  // An empty text leaves the strategy that the record had, unlike the numbers above, which are
  // overwritten even by 0. The text has to be read in either case to get past its length.
  if (std::string strategy = in.ReadString(); !strategy.empty()) record.set_interruptstrategy(strategy);
  if (std::string strategy = in.ReadString(); !strategy.empty()) record.set_rewardstrategy(strategy);
  // The frames come last, far from the list of heads, because that is their place in the layout.
  ReadList(in, *record.mutable_randomframeidlist());
}

void Deserialize(ConfBingoActivityData& record, std::string_view text) {
  ConfBinaryHelper in(core::Base64Decode(text));
  record.set_loopnumber(in.ReadInt());
  record.set_totalticketcount(in.ReadInt());
  record.set_remainticketcount(in.ReadInt());
  record.set_eventconfigid(in.ReadInt());
  record.set_finishbingocountinmap(in.ReadInt());
  record.set_currentlevel(in.ReadInt());
  record.set_personalenterloop(in.ReadInt());
  record.set_m_eventloop(in.ReadInt());
  record.set_currentroundbingocount(in.ReadInt());
  record.set_currentroundresetmapcount(in.ReadInt());
  record.set_finalrewardbingocount(in.ReadInt());
  record.set_oncebingoconsumeticketcount(in.ReadInt());
  record.set_totalconsumeticketcount(in.ReadInt());
  // Four lists in a row, each with its own count in front. Nothing else separates them, so they
  // can be told apart by their order alone.
  ReadList(in, *record.mutable_rewardlist());
  ReadList(in, *record.mutable_rewardclaimlist());
  ReadList(in, *record.mutable_bingomapdata());
  ReadList(in, *record.mutable_finalbingoindexlist());
  // A bool takes one byte here, not the four of an int.
  record.set_rulesinstructioncompleted(in.ReadBool());
}

// Five ints, a bool, two ints and a bool: 20 + 1 + 8 + 1 = 30 bytes for a full record.
void Deserialize(ConfCoinBonanzaActivityData& record, std::string_view text) {
  ConfBinaryHelper in(core::Base64Decode(text));
  record.set_loopnumber(in.ReadInt());
  record.set_userjointimes(in.ReadInt());
  record.set_groupid(in.ReadInt());
  record.set_pricelevel(in.ReadInt());
  record.set_passedlevel(in.ReadInt());
  record.set_ispurchase(in.ReadBool());
  record.set_rewardrecord(in.ReadInt());
  record.set_poprecord(in.ReadInt());
  record.set_iscanshowredpoint(in.ReadBool());
}

void Deserialize(ConfServerMiniGameData& record, std::string_view text) {
  ConfBinaryHelper in(core::Base64Decode(text));
  record.set_lastpasslevelshowmini(in.ReadInt());
  record.set_showminilevelidx(in.ReadInt());
  record.set_currentcycleminigametypeindex(in.ReadInt());
  record.set_currenttakeoffminigametypeindex(in.ReadInt());
  // The list has no fixed length, so the place of the bool after it depends on the count: with
  // three types the list takes 4 + 12 bytes, and the bool is at offset 32.
  ReadList(in, *record.mutable_allminigametypeprolst());
  record.set_isshowguide(in.ReadBool());
}

void Deserialize(ConfTennisDuelManagerData& record, std::string_view text) {
  ConfBinaryHelper in(core::Base64Decode(text));
  record.set_dataupdatetime(in.ReadInt());
  record.set_queststate(in.ReadInt());
  record.set_starttime(in.ReadInt());
  record.set_eventloop(in.ReadInt());
  record.set_personaleventloop(in.ReadInt());
  record.set_lastenterloop(in.ReadInt());
  // The texts below are set only when they aren't empty. Clearing them first keeps a reused record
  // from holding on to the infos of an earlier one.
  record.clear_selfbaseinfo();
  record.clear_robotbaseinfo();
  if (std::string info = in.ReadString(); !info.empty()) record.set_selfbaseinfo(info);
  if (std::string info = in.ReadString(); !info.empty()) record.set_robotbaseinfo(info);
  record.set_currentlevel(in.ReadInt());
  record.set_islastloopwin(in.ReadBool());
  if (in.IsAtEnd()) {  // the first version ended here
    // Tells a missing value from a 0 that was really stored. The wins, losses and ratios aren't
    // touched in this branch and keep what the record had.
    record.set_leadingvalue(-1);
  } else {
    record.set_wincount(in.ReadInt());
    record.set_losecount(in.ReadInt());
    record.set_leadingvalue(in.ReadInt());
    record.set_fastratio(in.ReadFloat());
    record.set_slowratio(in.ReadFloat());
  }
  // Read in both cases. Where the text has already ended it comes out as false.
  record.set_rulesguidecompleted(in.ReadBool());
  LogData(record);
}

// The values are matched to the names by position alone, so a field must be added at the same
// place in both. Of the heads only the number is written, and the strategies and frames are left
// out.
void LogData(const ConfAbyssalGemQuestData& r) {
  engine::LogError(
      Format("dataUpdateTime = {}, questState = {}, startTime = {}, passLevelCount = {}, eventLoop = {}, "
             "personalEventLoop = {}, personalEnterLoop = {}, remainPlayerNumber = {}, coinsClaim = {}, "
             "coinsConsume = {}, finalRewardPlayerNumber = {}, personalClickStartCount = {}, dailyTry = {}, "
             "remainPlayerNumber_LastRound = {}, randomHeadIDList Count = {}, continuousEnterCount = {}, "
             "lastEnterLoop = {}, gotRewardCount = {}",
             r.dataupdatetime(), r.queststate(), r.starttime(), r.passlevelcount(), r.eventloop(),
             r.personaleventloop(), r.personalenterloop(), r.remainplayernumber(), r.coinsclaim(),
             r.coinsconsume(), r.finalrewardplayernumber(), r.personalclickstartcount(), r.dailytry(),
             r.remainplayernumber_lastround(), r.randomheadidlist_size(), r.continuousentercount(),
             r.lastenterloop(), r.gotrewardcount()));
}

// Both infos are written in full. The score and the ratios, which the shorter layout lacks, aren't
// in the line.
void LogData(const ConfTennisDuelManagerData& r) {
  engine::LogInfo(Format(
      "dataUpdateTime = {}, questState = {}, startTime = {}, eventLoop = {}, personalEventLoop = {}, "
      "lastEnterLoop = {}, selfBaseInfo = {}, robotBaseInfo = {}, currentLevel = {}, isLastLoopWin = {}, "
      "rulesGuideCompleted = {}",
      r.dataupdatetime(), r.queststate(), r.starttime(), r.eventloop(), r.personaleventloop(),
      r.lastenterloop(), r.selfbaseinfo(), r.robotbaseinfo(), r.currentlevel(), Name(r.islastloopwin()),
      Name(r.rulesguidecompleted())));
}

int OpType(const OperationItem& item) {
  // 30012 gives kind 3. A bare 7 gives 0 in the division, and is then returned as the kind itself.
  int kind = item.operation() / UsePropOffset;
  return kind > 0 ? kind : item.operation();
}

int PropType(const OperationItem& item) {
  // 30012 gives item 12, and a bare 7 gives -1. 30000 gives item 0, which is not the same as
  // having none.
  return item.operation() >= UsePropOffset ? item.operation() % UsePropOffset : -1;
}

}  // namespace Game::Proto
