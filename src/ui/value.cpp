/*
 * Words the warning for a value read as another kind than it holds. `heldOrEmpty` calls it only
 * when something is held, so the last case is some other object.
 */
#include "ui/value.h"

#include "base/log.h"

namespace ui {

void Value::reportWrongKind(const char* wanted) const
{
    const char* held = object<bool>()           ? "a flag"
                       : object<std::int64_t>() ? "a number"
                       : object<std::string>()  ? "a text"
                       : object<Function>()     ? "a function"
                                                : "an object";
    logWarningOnce(
        fmt::format("a value passed between screens is {}, but is read as {}", held, wanted));
}

} // namespace ui
