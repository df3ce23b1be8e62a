#pragma once
// A record of the cloud that only goes along: up with the next other one, and as the player leaves. For events whose
// rivals play on by themselves. Nobody waits for their steps, and for each that went up alone his other phone would take
// the whole game anew, and close the pages that he has open there.
//
//     static constexpr auto Cloud = storage::GoingAlong(storage::UserDataType::gemdash);
#include "storage/UserDataType.h"

namespace storage {

constexpr CloudRow GoingAlong(CloudRow row) {
  row.UploadPriority = CsDataPriority::Max;
  return row;
}
constexpr bool GoesAlong(const CloudRow& row) { return row.UploadPriority == CsDataPriority::Max; }

}  // namespace storage
