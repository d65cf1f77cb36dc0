"""The unit of work of the driver."""


class Job:
    """`write(folder, *arguments)` draws files below an empty folder.

    The function stands at module level and the arguments are plain JSON values: a job runs in a
    process of its own, and is drawn again when they, or a file it imported or read, have changed.
    """

    def __init__(self, name, write, *arguments):
        self.name = name
        self.call = [write.__module__, write.__name__, *arguments]
