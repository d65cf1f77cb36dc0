/*
 * Builds the widgets that a document names. Each maker reads the attributes of one element, makes
 * the node through the director and hands it back without a parent; `addWidgetKinds` enters the
 * makers under their element names, and the document reader finds them there. The makers keep no
 * state of their own. Text, styles and the settings common to scrolling views go through shared
 * helpers, so that an attribute means the same on every widget that has it.
 */
#include "engine/controls/widget_kinds.h"

#include "engine/controls/button.h"
#include "engine/controls/edit_box.h"
#include "engine/controls/table_view.h"
#include "engine/director.h"
#include "engine/document/element_kinds.h"
#include "engine/text/bitmap_label.h"

namespace engine {
namespace {

// An attribute cannot hold a line feed, so "\n" stands for one.
std::string textOf(const XmlElement& element)
{
    // The attribute wins, and the element's content is used when there is none. After a
    // replacement `at` rests on the new line feed, which cannot begin another match, so two in a
    // row are both found.
    std::string text = element.text("text", element.content);
    for (std::size_t at = 0; (at = text.find("\\n", at)) != std::string::npos;)
        text.replace(at, 2, "\n");
    return text;
}

// What the element says differently from `style`; `state` is the ending of the attributes' names.
TextStyle readStyle(const XmlElement& element, TextStyle style = {}, const std::string& state = "")
{
    // An attribute that is missing keeps the value of `style`. With the state "-down" the size is
    // read from "font-size-down" and falls back to the size passed in. A size below 1 becomes 1.
    style.size = std::max(1.0f, element.number("font-size" + state, style.size));
    style.weight = element.choice(
        "weight" + state, {{"medium", Weight::Medium}, {"bold", Weight::Bold}}, style.weight);
    style.color = element.color("color" + state, style.color);
    style.outline = element.number("outline" + state, style.outline);
    style.outlineColor = element.color("outline-color" + state, style.outlineColor);
    return style;
}

std::unique_ptr<Node> makeLabel(Director& director, const XmlElement& element)
{
    TextStyle style = readStyle(element);
    style.align = element.choice(
        "align", {{"left", Align::Left}, {"centre", Align::Center}, {"right", Align::Right}},
        Align::Center);
    style.leading = element.number("leading", style.leading);
    style.wrapWidth = element.number("wrap");
    style.fitWidth = element.number("fit");
    style.fitHeight = element.number("fit-height");
    style.soften = element.number("soften");
    style.markup = element.flag("markup", true);

    auto label = director.make<Label>(textOf(element), style);
    // The horizontal anchor comes from the alignment, so the two cannot disagree; vertically it is
    // the middle.
    label->setAnchor({shareBefore(style.align), 0.5f});
    return label;
}

std::unique_ptr<Node> makeBitmapLabel(Director& director, const XmlElement& element)
{
    return director.make<BitmapLabel>(textOf(element), element.path("font", director.resources()));
}

std::unique_ptr<Node> makeButton(Director& director, const XmlElement& element)
{
    using State = Button::State;
    // The normal state has no ending, so "image" and "color" are its attributes, while
    // "image-down" and "color-down" belong to the highlighted one.
    const std::pair<State, std::string> states[] = {{State::Normal, ""},
                                                    {State::Highlighted, "-down"},
                                                    {State::Selected, "-selected"},
                                                    {State::Disabled, "-disabled"}};

    auto button = director.make<Button>("", element.size("size"));
    // Each state falls back to this style and not to the state before it: a "color-down" has no
    // effect on the selected title.
    const TextStyle normal = readStyle(element);
    for (const auto& [state, ending] : states) {
        // A state without an image of its own gets no call, which leaves the choice of background
        // to the button.
        if (const std::string image = imageOf(director, element, "image" + ending); !image.empty())
            button->setBackground(state, image);
        button->setTitleStyle(state, readStyle(element, normal, ending));
    }
    button->setTitleOffset(element.point("text-offset"));
    const float iconSize = element.number("icon-size", 40);
    if (const std::string icon = imageOf(director, element, "icon"); !icon.empty())
        button->setIcon(icon, iconSize);
    if (const std::string title = textOf(element); !title.empty())
        button->setTitle(title);
    // Set only when the document says so, since the usual zoom is known to the button and not
    // here.
    if (element.has("zoom"))
        button->setPressedZoom(element.number("zoom"));
    button->setSelected(element.flag("selected"));
    return button;
}

std::unique_ptr<Node> makeEditBox(Director& director, const XmlElement& element)
{
    auto box = director.make<EditBox>(imageOf(director, element), element.size("size"));
    box->setStyle(readStyle(element), element.color("placeholder-color", colors::kDim));
    if (const std::string icon = imageOf(director, element, "icon"); !icon.empty())
        box->setIcon(icon);
    box->setPlaceholder(element.text("placeholder"));
    box->setPassword(element.flag("password"));
    // A negative length becomes 0. The text is set last, when the password mode and the limit are
    // already in place.
    box->setMaxLength(std::max(0, element.integer("max-length")));
    box->setText(textOf(element));
    return box;
}

// Returns the view by its own type, so that the caller can still use the setters of that type
// before the pointer turns into one to `Node`. A `View` must take a size and a direction, as
// `TableView` does by inheriting the constructors of `ScrollView`.
template <class View>
std::unique_ptr<View> makeScrolling(Director& director, const XmlElement& element)
{
    using Direction = ScrollView::Direction;
    const Direction direction = element.choice("direction",
                                               {{"vertical", Direction::Vertical},
                                                {"horizontal", Direction::Horizontal},
                                                {"both", Direction::Both}},
                                               Direction::Vertical);
    auto view = director.make<View>(element.size("size"), direction);
    view->setBounces(element.flag("bounce", true));
    if (const std::string bar = imageOf(director, element, "bar"); !bar.empty())
        view->setScrollBar(bar);
    return view;
}

std::unique_ptr<Node> makeScrollView(Director& director, const XmlElement& element)
{
    auto view = makeScrolling<ScrollView>(director, element);
    // Without the attribute the container is as large as the view itself.
    view->setContainerSize(element.size("container-size", view->contentSize()));
    return view;
}

std::unique_ptr<Node> makeTableView(Director& director, const XmlElement& element)
{
    using Order = TableView::FillOrder;
    auto table = makeScrolling<TableView>(director, element);
    // The table stores these until its next `reloadData`, so a table from a document stays without
    // cells until code has set its handlers and called that. Fewer than one column counts as one.
    table->setColumns(element.integer("columns", 1));
    table->setSpacing(element.point("spacing"));
    table->setFillOrder(element.choice(
        "fill", {{"top-down", Order::TopDown}, {"bottom-up", Order::BottomUp}}, Order::TopDown));
    return table;
}

} // namespace

void addWidgetKinds(ElementKinds& kinds)
{
    kinds.add("label", makeLabel);
    kinds.add("bitmap-label", makeBitmapLabel);
    kinds.add("button", makeButton);
    kinds.add("edit-box", makeEditBox);
    kinds.add("scroll-view", makeScrollView);
    kinds.add("table-view", makeTableView);
}

} // namespace engine
