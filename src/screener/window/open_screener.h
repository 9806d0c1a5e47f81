#pragma once

class Desk;
class TFrmScreener;

TFrmScreener* bringUpScreener(Desk& desk); // the open window, or a new one
