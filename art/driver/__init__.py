"""Runs the jobs that draw: in parallel, and only those whose sources changed."""
