#pragma once

#include "engine/xml.h"

#include <map>
#include <set>

namespace engine {

// The styles and widgets that a document may use by name, and the shorthands that save its writer
// from repeating things and from doing sums.
class Kit {
public:
    Kit(const Resources& resources, std::string resourceRoot, std::shared_ptr<XmlErrors> errors);

    // Learns the definitions of a kit file, once.
    void use(const std::string& path);
    // Learns the <style>, <widget> and <use> children of the element, and takes them out of it.
    void learn(XmlElement& holder);

    // Turns the element into one of a plain kind. Answers the attributes that came from styles,
    // which its kind need not know; none when the element is to be left out.
    std::optional<std::set<std::string>> resolve(XmlElement& element) const;

private:
    void applyStyles(XmlElement& element, std::set<std::string>& styled, int depth) const;

    const Resources& mResources;
    std::string mResourceRoot;
    std::shared_ptr<XmlErrors> mErrors;
    std::set<std::string> mUsed;
    std::map<std::string, XmlElement> mStyles;
    std::map<std::string, XmlElement> mWidgets;
};

// The elements that a <repeat> stands for.
std::vector<XmlElement> unrolled(const XmlElement& repeat, Size parentSize);

// Replaces "50%" and "100%-16" in `at` and `size` by what they come to in a parent of that size.
void resolveShares(XmlElement& element, Size parentSize);

} // namespace engine
