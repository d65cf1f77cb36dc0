"""Pictures of the screens.  Each module's pictures() gives {client path: Picture}."""
