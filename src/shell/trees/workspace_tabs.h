#pragma once

class TMainForm;

// The tabs of notes and books, and the buttons that belong to them. What they show and do is the business of
// routines of another folder, which are given the tabs' controls here.
void setUpWorkspaceTabs(TMainForm& form);
