/*
 * Turns the kept events into CSV text, one line for each event, and writes it to a file. Export
 * reads the events, then the single player profile, builds the heading from the two name lists and
 * lets RowOf make each line. Names and values are matched by position alone, so the order of the
 * lists and the order in which RowOf adds its fields have to change together. Add puts in the
 * commas and quotes for the heading and the lines alike.
 */
#include "level/difficulty/predictor/CogvaneDbExporter.h"

#include "core/time/TimeUtils.h"
#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/files/Files.h"

namespace level {
namespace {

using engine::Format;

// RowOf fills these by hand in the same order: six from the event, then nine from the profile. A
// name added here needs its value at the same place there.
constexpr std::string_view kColumns[] = {
    "action",
    "app_event_timestamp",
    "day_n",
    "achieve_level",
    "hold_coins",
    "current_currency",
    "device_info_gpu_ram",
    "device_info_screen_height",
    "device_info_screen_width",
    "device_info_language",
    "device_info_category",
    "device_quality_level",
    "country",
    "server_contributor_1_media_source",
    "server_af_ad",
};
// These names serve twice, as headings and as keys into the event's JSON parameters, so a new one
// needs no change in RowOf.
constexpr std::string_view kParameters[] = {
    "player_picture_id",
    "player_frame_id",
    "teams_id",
    "dynamic_user_capability_stratification",
    "status",
    "game_completionrate",
    "game_attempt_time",
    "add_moves_times",
    "streak_nothing_num",
    "streak_num",
    "initiative_colorbomb_num",
    "initiative_bomb_num",
    "initiative_firecracker_num",
    "initiative_rocket_num",
    "automatic_colorbomb_num",
    "automatic_bomb_num",
    "automatic_firecracker_num",
    "automatic_rocket_num",
    "lagging_adjust_step",
    "leading_adjust_step",
    "booster_bomb_use",
    "booster_firecrackerandrocket_use",
    "booster_colorbomb_use",
    "booster_hammer_mallet_use",
    "booster_tnt_use",
    "booster_crossfirecracker_use",
    "booster_winnower_use",
    "booster_unlimited_colorbomb_number",
    "booster_unlimited_firecrackerandbomb_number",
    "booster_unlimited_rockets_number",
    "booster_name",
    "booster_unlimited",
    "event_level",
    "purchase_from",
    "page_from",
    "newfriendbenefits_pack_page_from",
    "coins",
    "coins_to",
    "current_area",
};

// A comma goes in front of a field whenever the row already holds something. The first field of a
// row therefore mustn't be empty, or the second would get no comma and the columns would shift.
void Add(std::string& row, std::string_view field) {
  if (!row.empty()) row += ',';
  // Quotes are needed just where a field holds a comma, a quote or a line break; without them a
  // reader would split it.
  if (field.find_first_of(",\"\n\r") == field.npos) {
    row += field;
    return;
  }
  row += '"';
  // A quote inside a quoted field is doubled: say "hi" becomes "say ""hi""".
  for (char letter : field) row.append(letter == '"' ? 2 : 1, letter);
  row += '"';
}

std::string RowOf(const RawEventRow& event, const std::optional<UserProfileRow>& profile) {
  std::string row;
  const auto add = [&](const auto& value) { Add(row, Format("{}", value)); };
  add(event.action);
  add(core::TimeUtils::GetDateTimeSince1970(double(event.ts)).ToString("yyyy-MM-dd HH:mm:ss"));
  add(event.day_n);
  // A level of 0 or below means that the event has none; its column is left empty but still gets
  // its comma.
  Add(row, event.level > 0 ? std::to_string(event.level) : "");
  add(event.hold_coins);
  add(event.currency);
  if (profile) {
    add(profile->gpu_ram);
    add(profile->screen_height);
    add(profile->screen_width);
    add(profile->language);
    add(profile->device_category);
    add(profile->device_quality_level);
    add(profile->country);
    add(profile->media_source);
    add(profile->af_ad);
  } else {
    // Without a profile, nine commas stand for the nine fields that are added above, so the
    // parameters still fall under their headings. The number must follow that list.
    row.append(9, ',');
  }
  engine::Json params;
  try {
    params = engine::Json::Parse(event.params);
  } catch (const engine::JsonError&) {}  // its columns stay empty
  // A parameter that the event lacks is added as an empty field rather than skipped, which keeps
  // the later ones in their columns.
  for (std::string_view name : kParameters) Add(row, params[name].AsString());
  return row;
}

}  // namespace

// With no events it returns before writing, so a file that is already at the path stays as it was.
// The profile is read once and repeated in each line, as it is now and not as it was at the time
// of the event.
std::string CogvaneDbExporter::Export(CV_DatabaseService& database, const std::string& path) {
  const std::vector<RawEventRow> events = database.GetAllEvents();
  if (events.empty()) return "events 表为空，无数据可导出";
  const std::optional<UserProfileRow> profile = database.GetUserProfile();
  std::string head;
  for (std::string_view name : kColumns) Add(head, name);
  for (std::string_view name : kParameters) Add(head, name);
  // The UTF-8 byte order mark lets spreadsheet programs recognise the encoding, so that names in
  // other scripts stay readable.
  std::string text = "\xEF\xBB\xBF" + head + '\n';
  for (const RawEventRow& event : events) text += RowOf(event, profile) + '\n';
  engine::Files::Write(path, text);
  return Format("导出 {} 条 → {}", events.size(), path);
}

}  // namespace level
