#pragma once

#include "engine/node.h"
#include "engine/xml.h"

#include <map>

namespace engine {

// The elements that documents can hold: `director.shared<ElementKinds>()`. It starts with the
// engine's own; other libraries add theirs before the first document is loaded.
class ElementKinds {
public:
    // Makes the node from the attributes that are its kind's own, or none after reporting why.
    // Styles and widgets are already resolved. Child elements become child nodes afterwards.
    using Factory = std::function<std::unique_ptr<Node>(Director&, const XmlElement&)>;

    explicit ElementKinds(Director& director);

    void add(std::string name, Factory factory);
    bool has(std::string_view name) const { return mFactories.contains(name); }

    // The element's node without children, with the attributes of every node applied: name, tag,
    // z, at, size, anchor, scale, rotation, skew, color, alpha, visible, grey, additive, glides,
    // clip, cascade, hang and, on controls, enabled. A factory that reads `size`, `color` or
    // `anchor` itself has the last word on it. None for an unknown kind, which is reported.
    std::unique_ptr<Node> make(const XmlElement& element) const;

private:
    Director& mDirector;
    std::map<std::string, Factory, std::less<>> mFactories;
};

// The path of a picture; empty when the element names none, or one that does not exist, which is
// reported.
std::string imageOf(Director& director, const XmlElement& element,
                    std::string_view attribute = "image");

// The attributes of every node, for one that no factory made.
void applyNodeAttributes(const XmlElement& element, Node& node);

} // namespace engine
