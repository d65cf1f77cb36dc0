#pragma once

#include <string>
#include <string_view>

namespace engine {

// One line of text that is being edited, and the caret in it. The caret and Delete treat a letter
// with its marks as one; Backspace takes the marks off one by one, as Thai typists expect.
class EditLine {
public:
    std::string text() const;
    const std::u32string& letters() const { return mLetters; }
    std::size_t caret() const { return mCaret; }

    // In letters, marks counted; 0 is no limit.
    void setLimit(std::size_t letters);
    void setText(std::string_view text);

    // Control characters are dropped, and so is what exceeds the limit.
    void insert(std::string_view text);
    void eraseBefore();
    void eraseAfter();

    void moveLeft();
    void moveRight();
    void moveTo(std::size_t place);

private:
    std::size_t pastMarks(std::size_t place) const;

    std::u32string mLetters;
    std::size_t mCaret = 0;
    std::size_t mLimit = 0;
};

} // namespace engine
