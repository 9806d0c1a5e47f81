#pragma once

class ReportWindow;

// Industry and house of the company that the window shows, for its print header. Other windows have none.
void getIndHouse(ReportWindow& window);
