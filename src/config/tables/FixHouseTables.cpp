/*
 * Finds areas, steps, builds and dialogs of the house scenes, and refuses files in which certain
 * keys stand twice. Steps are searched row by row, while FixHouseTable keeps an index by area and
 * build whose pointers lead into its own rows. Dialogs are stored in groups by area. The pointers
 * handed out belong to the tables.
 */
#include "config/tables/FixHouseTables.h"

#include <algorithm>

#include "config/TableFormat.h"

namespace config {

const FixHouseAreasTableData* FixHouseAreasTable::GetFixHouseAreasCfgDataByIndex(int index) const {
  // The index is a place in the list from 0, not an ID.
  return index >= 0 && size_t(index) < Rows().size() ? &Rows()[size_t(index)] : nullptr;
}

void FixHouseStepTable::Add(FixHouseStepTableData row) {
  for (const auto& other : Rows()) {
    // GetStepsByAreaID keeps one row for each step, so of two equal ones the later would hide the
    // earlier.
    if (other.FixAreaID == row.FixAreaID && other.Step == row.Step) {
      throw DataError("an area has the same step twice");
    }
  }
  Table::Add(std::move(row));
}

std::map<int, const FixHouseStepTableData*> FixHouseStepTable::GetStepsByAreaID(int areaID) const {
  std::map<int, const FixHouseStepTableData*> steps;
  for (const auto& row : Rows()) {
    if (row.FixAreaID == areaID) steps[row.Step] = &row;
  }
  return steps;
}

const FixHouseStepTableData* FixHouseStepTable::GetStepByAreaIDAndBuildID(int areaID, int buildID) const {
  for (const auto& row : Rows()) {
    bool hasBuild = std::find(row.StepList.begin(), row.StepList.end(), buildID) != row.StepList.end();
    // Area and build must both match; the first such row counts.
    if (row.FixAreaID == areaID && hasBuild) return &row;
  }
  return nullptr;
}

FixHouseTable& FixHouseTable::operator=(FixHouseTable&& next) {
  // The index is emptied first, or Add would take the builds of the old file for duplicates.
  // m_list stays, since others may hold its rows: a row that the new file lacks is still found by
  // id, but no longer by area.
  m_map.clear();
  for (auto& [id, row] : next.m_list) Add(std::move(row));
  return *this;
}

void FixHouseTable::Add(FixHouseData row) {
  // An id that is known already is overwritten in place. Entries of a std::map don't move, so
  // pointers to them stay valid.
  FixHouseData& kept = m_list[row.ID];
  kept = std::move(row);
  if (!m_map[kept.AreasId].emplace(kept.BuildId, &kept).second) {
    throw DataError("an area has the same build twice");
  }
}

const FixHouseData* FixHouseTable::Lookup(int id) const {
  auto at = m_list.find(id);
  return at == m_list.end() ? nullptr : &at->second;
}

const FixHouseTable::BuildMap* FixHouseTable::GetBuildMapByAreasId(int areasId) const {
  auto at = m_map.find(areasId);
  return at == m_map.end() ? nullptr : &at->second;
}

void FixHouseDialogTable::Load(std::string_view bytes) {
  Replace(*this, [bytes](FixHouseDialogTable& next) {
    BinaryHelper in(bytes);
    for (size_t group = 0, groups = in.ReadCount(); group < groups; ++group) {
      std::vector<FixHouseDialogTableData> rows;
      for (size_t i = 0, count = in.ReadCount(); i < count; ++i) ReadRow(in, rows.emplace_back());
      // The last row names the area of the whole group. An empty group goes under -1, so a second
      // empty one is refused as well.
      int area = rows.empty() ? -1 : rows.back().AreaID;
      if (!next.m_list.emplace(area, std::move(rows)).second) throw DataError("an area has two groups");
    }
  });
}

std::string FixHouseDialogTable::Encode(const engine::Json& source) {
  std::vector<FixHouseDialogTableData> rows;
  FromJson(source, rows);
  // The groups point into `rows`, which must not change until they are written. Areas come out in
  // ascending order, the rows of each as in the source.
  std::map<int, std::vector<const FixHouseDialogTableData*>> groups;
  for (const auto& row : rows) groups[row.AreaID].push_back(&row);
  BinaryHelper out;
  out.WriteCount(groups.size());
  for (const auto& [area, group] : groups) {
    out.WriteCount(group.size());
    for (const auto* row : group) WriteRow(out, *row);
  }
  return out.GetBytes();
}

const FixHouseDialogTableData* FixHouseDialogTable::Lookup(int areaId, int buildId) const {
  auto group = m_list.find(areaId);
  if (group == m_list.end()) return nullptr;
  for (const auto& row : group->second) {
    // If a build has several rows in its area, the first one is used.
    if (row.BuildID == buildId) return &row;
  }
  return nullptr;
}

}  // namespace config
