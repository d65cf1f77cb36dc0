#pragma once

#include "engine/controls/table_view.h"
#include "engine/document/documents.h"

namespace arena {

// One entry of a list. It owns its document, so that the document's buttons call it.
class Cell : public engine::Node {
public:
    using Node::Node;

    // The entry that it shows now, from 0.
    int index() const { return static_cast<const engine::TableCell*>(parent())->index(); }
    virtual void bind(engine::Binder& b) = 0;
    virtual void tableCellAtIndex() = 0;

    void load(engine::Documents& documents, std::string_view path)
    {
        addChild(documents.load(path, &mOwner));
    }

private:
    struct Owner : engine::Owner {
        explicit Owner(Cell& owned) : cell(owned) {}
        void bind(engine::Binder& b) override { cell.bind(b); }
        Cell& cell;
    };

    Owner mOwner{*this};
};

// Makes the list's entries of kind `T`: a `Cell` with a `kSize` and a `kDocument`, made from the
// director and the screen.
template <class T, class Screen>
void setCells(engine::TableView& list, engine::Documents& documents, Screen& screen,
              std::function<int()> count)
{
    using engine::TableView;
    const auto fill = [&](TableView&, engine::TableCell& place) {
        if (place.children().empty())
            place.add<T>(screen).load(documents, T::kDocument);
        static_cast<T&>(*place.children().front()).tableCellAtIndex();
    };
    list.setHandlers({.numberOfCells = [count](TableView&) { return count(); },
                      .cellSizeForIndex = [](TableView&, int) { return T::kSize; },
                      .cellAtIndex = fill});
}

} // namespace arena
