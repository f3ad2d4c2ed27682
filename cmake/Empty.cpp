// Stands in for a module whose first source is yet to come.
