"""Places that stand behind whole screens."""
