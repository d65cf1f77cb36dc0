#pragma once

#include "server/features.h"

namespace server {

Feature campFeature();

} // namespace server
