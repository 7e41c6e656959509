// Plays a scenario: a text file of what a person does, one step a line.
