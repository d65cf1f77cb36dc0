"""Elements of the XML files that the client reads."""

from html import escape
from pathlib import Path


def spelled(value):
    """Numbers short, several values with blanks between them."""
    if isinstance(value, bool):
        return str(value).lower()
    if isinstance(value, (int, float)):
        return f'{round(value, 3) + 0:g}'
    return escape(value) if isinstance(value, str) else ' '.join(map(spelled, value))


class Element:
    """Element('key', t=0.5, far_hand=(1, 2)) is <key t="0.5" far-hand="1 2"/>.  None is left out,
    as a child and as a value; `from_` stands for "from"."""

    def __init__(self, tag, *children, **attributes):
        self.tag = tag
        self.children = [child for child in children if child]
        self.attributes = {
            key.strip('_').replace('_', '-'): value
            for key, value in attributes.items()
            if value is not None
        }

    def lines(self):
        head = ''.join(f' {key}="{spelled(value)}"' for key, value in self.attributes.items())
        if not self.children:
            return [f'<{self.tag}{head}/>']
        inside = [f'  {line}' for child in self.children for line in child.lines()]
        return [f'<{self.tag}{head}>', *inside, f'</{self.tag}>']

    def write(self, file):
        Path(file).parent.mkdir(parents=True, exist_ok=True)
        Path(file).write_text('\n'.join(self.lines()) + '\n', encoding='utf-8')
