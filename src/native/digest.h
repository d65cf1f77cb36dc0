#pragma once

#include "wire/digest.h"

namespace native {

using wire::md5sum;

} // namespace native
