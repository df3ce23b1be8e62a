/*
 * Compiles the int-to-int dictionary once for all its users.
 */
#include "storage/StorageDictionary.h"

namespace storage {

template class StorageDictionary<int, int>;

}  // namespace storage
