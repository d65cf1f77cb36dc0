"""Animation files and maps as the client plays them: seconds, design units, y up."""
