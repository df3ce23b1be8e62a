/*
 * Turns analytics events into rows of a local table, from which EventUpload sends them. Start
 * opens the table, StartReadEvents sets the sending going, and add may drop an event by consent,
 * by name or by the player's segment before it stores a row. OnDestroy closes the gate m_isQuit,
 * which add and StartReadEvents both check, until Start opens it again.
 */
#include "analytics/reports/BuryingPointMgr.h"

#include "analytics/FBController.h"
#include "analytics/reports/ESSQLiteDB.h"
#include "analytics/reports/EventUpload.h"
#include "app/device/SdkManager.h"
#include "core/utils/UniqueId.h"
#include "level/difficulty/predictor/CV_EventCollector.h"
#include "player/User.h"

namespace analytics {

using app::SdkManager;
using core::DateTime;
using player::User;

namespace {

// Names and values in turn. A comma within one is written as another letter, which nobody types.
std::string Join(const Parameters& parameters) {
  std::string text;
  for (const auto& [name, value] : parameters) {
    for (const std::string* each : {&name, &value}) {
      // Marks where this piece begins, so that only its own commas are replaced and not the
      // separators already written.
      const size_t begin = text.size();
      text += *each;
      std::replace(text.begin() + std::ptrdiff_t(begin), text.end(), ',', EventUpload::Comma);
      text += ',';
    }
  }
  // Only the last separator goes. A pair "a" with an empty value gives "a,", so the empty value
  // keeps its place.
  if (!text.empty()) text.pop_back();
  return text;
}

}  // namespace

BuryingPointMgr::BuryingPointMgr() : m_tableDB(std::make_unique<ESSQLiteDB>()) {}
BuryingPointMgr::~BuryingPointMgr() = default;

void BuryingPointMgr::add(std::string_view eventName, const Parameters& parameters) {
  // Only a refusal stops the event; a player who hasn't answered yet isn't held back here.
  if (m_isQuit || SdkManager::HasRefused()) return;
  // Set before the filter, so events that aren't reported leave their name there too.
  FBController::Instance().SetFireBaseCustomKey(std::string(eventName));
  if (!ShouldReportEvent(eventName)) return;

  constexpr std::string_view kMoment = "yyyy-MM-ddTHH:mm:ss.fffffffK";
  const User& user = User::Instance();
  const DateTime now = DateTime::Now();
  ESTableData report{.EventId = core::NewUniqueId(),
                     .EventName = std::string(eventName),
                     .ParamData = Join(parameters),
                     .TimeStamp = now.ToString(kMoment),
                     .MaxLevel = user.MaxLevel,
                     .Day_N = user.Day_n,
                     .LifeLeft = user.Lives,
                     .HoldCoins = user.Gems,
                     .Ltv = user.CalculationCurProfit(),
                     .CurrentCurrency = user.MiniBuildCurrencyCount,
                     .AppTime = user.AppTime.Get().ToString(kMoment),
                     .SeparateLevel = std::max(user.GetPacketIdByLevelId(user.OpenLevel()), 0)};
  report.LogTime = report.TimeStamp.substr(0, std::string_view("2026-03-10").size());
  // The collector also gets events that IsForbidReport keeps out of the table.
  level::CV_EventCollector::Instance().Collect(eventName, parameters);
  if (!EventUpload::IsForbidReport(eventName)) m_tableDB->Insert(std::move(report));
}

bool BuryingPointMgr::ShouldReportEvent(std::string_view eventName) {
  const User& user = User::Instance();
  const auto isAmong = [&](int share) {
    // A share of 100 takes segments 0 to 99, one percent; 1000 takes 0 to 999 and so includes
    // them. A negative segment belongs to no share.
    return user.UserSegment >= 0 && user.UserSegment < share;
  };  // of 10000
  constexpr int kOnePercent = 100, kTenPercent = 1000;
  if (eventName == "homepage_firstopen_show" || eventName == "add5steps_success_completelevel")
    return user.IsPurchaseMode();
  if (eventName == "Team_Milestone_Banner_Show" || eventName == "Collection_Card_Claim" ||
      eventName == "SkyIsland_Spin_Result") {
    return isAmong(kOnePercent);
  }
  if (eventName == "Replay_Upload_New") return user.IsPurchaseMode() && isAmong(kTenPercent);
  if (eventName == "missionsystem_mission_finish")
    return isAmong(user.IsPurchaseGood ? kTenPercent : kOnePercent);
  // A name not listed above is reported for all players.
  return true;
}

void BuryingPointMgr::Start() {
  m_isQuit = false;
  m_tableDB->Init();
}

void BuryingPointMgr::StartReadEvents() {
  // A second call must not get further: it would replace m_upload while KeepSending still runs on
  // the old one.
  if (m_isQuit || std::exchange(m_isReading, true)) return;
  m_upload = std::make_unique<EventUpload>(*m_tableDB);
  m_upload->KeepSending(m_run.Token()).Start();
}

void BuryingPointMgr::OnDestroy() {
  if (std::exchange(m_isQuit, true)) return;
  m_isReading = false;
  // Sending is cancelled before the table is told to quit, as the upload works on that table.
  m_run.Cancel();
  m_tableDB->OnQuit();
}

}  // namespace analytics
