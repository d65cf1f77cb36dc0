#pragma once

#include <memory>
#include <string>
#include <vector>

namespace engine {

// Finds where a line may end. Thai writes no blanks between its words, so a dictionary decides.
class WordBreaker {
public:
    WordBreaker();
    ~WordBreaker();

    // The places before which a new line may begin, ascending.
    std::vector<std::size_t> find(std::u32string_view letters);

private:
    struct Dictionary;

    // Read when the first text is too long for its line.
    std::unique_ptr<Dictionary> mDictionary;
};

} // namespace engine
