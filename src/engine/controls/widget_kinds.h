#pragma once

namespace engine {

class ElementKinds;

// Lets documents hold labels, buttons, edit boxes and lists; docs/screens.md names the attributes.
void addWidgetKinds(ElementKinds& kinds);

} // namespace engine
