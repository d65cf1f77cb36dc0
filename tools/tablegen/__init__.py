"""The writers of the larger tables, one module a family."""
