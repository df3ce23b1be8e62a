#include "storage/CloudRecords.h"

namespace storage {
namespace {
void (*s_marker)(UserDataType) = nullptr;
}

void MarkForUpload(UserDataType type) {
  if (s_marker) s_marker(type);
}

void SetUploadMarker(void (*marker)(UserDataType)) { s_marker = marker; }

}  // namespace storage
