-- Users, their settings and rights, currencies, the installed package.

-- Whether the figures of a screen are converted to the chosen currency; no row = not.
CREATE TABLE APPLYCURRENCY (
    MAINMODULE VARCHAR(100) NOT NULL, -- Main module
    SUBMODULE  VARCHAR(100) NOT NULL, -- Submodule; 'AND' stands for every '&' ('R AND D')
    ACTIVE     CHAR(1),               -- 'T' = converted, 'F' = not
    CONSTRAINT PK_APPLYCURRENCY PRIMARY KEY (MAINMODULE, SUBMODULE)
);

-- One colour scheme, read with all columns: every column from the third on is a colour (at most
-- 40), or a font when its name contains 'FONT'. No other columns; none may be NULL.
CREATE TABLE COLORMAS (
    COLOR_INDEX       INTEGER NOT NULL, -- Must be column 1. 1 = default scheme
    COLOR_NAME        VARCHAR(50),      -- Must be column 2. Name in the scheme list, e.g. 'GREEN','BROWN','BLUE','AQUA MARINE','GREY','PINK'
    FIXED_ROW         VARCHAR(50),      -- Heading rows
    FIXED_COL         VARCHAR(50),      -- Fixed cells
    GRIDLINE          VARCHAR(50),      -- Grid lines
    FIXED_GRIDLINE    VARCHAR(50),      -- Grid lines of fixed cells
    ALTERNATE_ROW     VARCHAR(50),      -- Row banding
    ALTERNATE_ROW1    VARCHAR(50),      -- Second row banding
    ALTERNATE_COL     VARCHAR(50),      -- Column banding
    ALTERNATE_COL1    VARCHAR(50),      -- Second column banding
    TOTALCOLOR        VARCHAR(50),      -- Total rows
    VARIANCE          VARCHAR(50),      -- Variance columns
    SUBHEADING        VARCHAR(50),      -- Sub-heading rows
    GRID_BG           VARCHAR(50),      -- Grid background
    GRID_TITLEBAR     VARCHAR(50),      -- Caption panel above a grid
    GRID_BOTTOM_PANEL VARCHAR(50),      -- Panel below a grid
    STATSCOL          VARCHAR(50),      -- Statistics column
    TREEVIEW_BG       VARCHAR(50),      -- Tree background
    REPORTS_BG        VARCHAR(50),      -- Background of text reports
    REPORTS_TITLEBAR  VARCHAR(50),      -- Title bar of text reports
    ACTULDETAIL_BG    VARCHAR(50),      -- Background of dialogs; spelled so
    EXTRADETAIL_BG    VARCHAR(50),      -- Colour name of extra detail rows in the layout tables' COLORFIELD
    SEPERATORCOLOR    VARCHAR(50),      -- Separator rows of height 3 (COLORFIELD of the layout tables); spelled so
    SEPERATORCOLOR1   VARCHAR(50),      -- Separator rows of height 2; also looked up by name by the group statements
    DATAFONT          VARCHAR(100),     -- Grid data cells
    TITLEFONT         VARCHAR(100),     -- Grid titles
    TOTALFONT         VARCHAR(100),     -- Total rows: name 'TotalFont' in the layout tables' FONTFIELD
    CONSTRAINT PK_COLORMAS PRIMARY KEY (COLOR_INDEX)
);

-- One market index of the status bar, exactly two rows; only the first column is read.
CREATE TABLE EPRICEZELVAR (
    EPRICE VARCHAR(500)  -- Must be column 1. 'text,index name,value' with no further comma
);

-- One entry of a user's screen history; the program only deletes old rows.
CREATE TABLE HISTORY (
    USERID VARCHAR(60), -- Owner
    "DATE" TIMESTAMP    -- Day of the entry; must be quoted in SQL
);

-- One data update that was downloaded.
CREATE TABLE LASTDOWNLOAD (
    SRNO      INTEGER NOT NULL, -- Running number; the highest is the newest
    PACKAGEID INTEGER,          -- Package id
    UPDFILE   VARCHAR(255),     -- Update file name; characters 4-5 = day, 6-7 = month, e.g. 'UPD1503'
    CONSTRAINT PK_LASTDOWNLOAD PRIMARY KEY (SRNO)
);

-- One part of a package with its default selector module.
CREATE TABLE MODULEMAS (
    PACKAGEID      INTEGER NOT NULL,      -- Package id, as MODULES.PACKAGEID
    EXEDESCRIPTION VARCHAR(100) NOT NULL, -- Name; 'COMPANY' and 'INDUSTRY' must exist
    DEFAULTMODULE  INTEGER,               -- Module selected first
    ACTIVE         CHAR(1),               -- 'T' = its trees are offered in the tree editor ('INDUSTRY' also stands for houses)
    CONSTRAINT PK_MODULEMAS PRIMARY KEY (PACKAGEID, EXEDESCRIPTION)
);

-- One system currency.
CREATE TABLE NEWCURRMAS (
    CURR_CODE VARCHAR(20) NOT NULL, -- 'S' and a number; 'S17' = base currency
    CURR_NAME VARCHAR(255),         -- Currency name; list order
    SHORTNAME VARCHAR(50),          -- Short label shown on the status bar, e.g. 'Rs.'
    CONSTRAINT PK_NEWCURRMAS PRIMARY KEY (CURR_CODE)
);

-- Help file of one program version.
CREATE TABLE PACKAGELOGO (
    APPVERSION VARCHAR(50) NOT NULL, -- Program version, e.g. '4.2.0.17'
    HLPFILE    VARCHAR(255),         -- Help file name in the data folder, e.g. 'Vordaneo.chm'
    CONSTRAINT PK_PACKAGELOGO PRIMARY KEY (APPVERSION)
);

-- The installed package; the first row is read.
CREATE TABLE PACKAGEMAS (
    PACKAGEID INTEGER NOT NULL, -- Id sent to the support page
    CONSTRAINT PK_PACKAGEMAS PRIMARY KEY (PACKAGEID)
);

-- Hit count of one publication on one day; inserted and exported in column order.
CREATE TABLE REPORTSTATUS (
    PACKAGEID INTEGER,      -- Package id; begins the export file's name
    CURRDATE  TIMESTAMP,    -- Day, at midnight; exported between two '#'
    PUBNAME   VARCHAR(255), -- Publication name; may be NULL
    HITCOUNT  INTEGER       -- Number of times read
);

-- One profile of the grid menu.
CREATE TABLE RIGHTCLICKPOPUPNEW (
    RIGHTCLICKID INTEGER NOT NULL, -- Profile id
    OPTIONS      VARCHAR(4000),    -- Captions of the enabled menu items, upper-case, joined by '|', e.g. 'COPY|AUTOSIZE GRID|EXPORT TO|MS EXCEL'
    CONSTRAINT PK_RIGHTCLICKPOPUPNEW PRIMARY KEY (RIGHTCLICKID)
);

-- One part of the main window (tab, button, menu item) or feature that is granted per user.
CREATE TABLE SCCONFIG (
    SCID          VARCHAR(10) NOT NULL, -- 'S' and a number, e.g. 'S2'; listed in USERMAS.SETTINGS
    ACTUALNAME    VARCHAR(100),         -- Name shown; tab sheets appear in the default-tab list, which falls back to 'QX News'
    COMPONENT     VARCHAR(50),          -- Kind: 'TabSheet','ToolButton','MenuItem','Feature'
    COMPONENTNAME VARCHAR(100),         -- Name of the main-window component (e.g. 'ZelvarSheet' with ACTUALNAME 'QX News')
    ISDEF         CHAR(1),              -- 'F' = off for users without SETTINGS, else 'T'
    ACTIVE        CHAR(1),              -- 'T' = in use, 'F' = off for everybody; never NULL
    CONSTRAINT PK_SCCONFIG PRIMARY KEY (SCID)
);

-- One update database known to the check-database tool; listed in the order read.
CREATE TABLE TBLUPDTYPE (
    GDBNAME VARCHAR(100) NOT NULL, -- File name without '.mdb'; 'NEWS' and four digits = a yearly news database
    CONSTRAINT PK_TBLUPDTYPE PRIMARY KEY (GDBNAME)
);

-- One line of the status-bar ticker, in the order of insertion; only the first column is read.
CREATE TABLE TICKERZELVAR (
    TICKER VARCHAR(2000)  -- Must be column 1. Text; lines beginning '[TODAY','[FORTH','[CIRCULAR' are headings
);

CREATE TABLE TPCMAS (
    TPCID     INTEGER NOT NULL, -- Row order in the settings dialog and key of the update; not the same as TCID
    TCID      VARCHAR(10),      -- 'T' and a number, e.g. 'T6' (transcripts); listed in USERMAS.SETTINGS
    TPCNAME   VARCHAR(100),     -- Label shown
    TPCEXE    VARCHAR(120),     -- Program name without extension = name of the registry value with its folder, e.g. 'Quorincharts'
    TPCPARAM  VARCHAR(2000),    -- Web address or parameter
    SYSTEMAPP CHAR(1),          -- 'T' = text in TPCPARAM is edited; else a folder is browsed
    ISDEF     CHAR(1),          -- 'F' = off for users without SETTINGS, else 'T'
    ACTIVE    CHAR(1),          -- 'T' = in use, 'F' = not; never NULL
    CONSTRAINT PK_TPCMAS PRIMARY KEY (TPCID)
);

-- One monthly rate of a user's currency; inserted in column order.
CREATE TABLE USERCURRENCYRATES (
    CURR_CODE INTEGER,          -- Currency
    CURR_DATE TIMESTAMP,        -- Month-end date; written as text 'dd-mmm-yy'
    CURR_RATE DOUBLE PRECISION, -- Rate; 0 when none was given
    CONSTRAINT UQ_USERCURRENCYRATES UNIQUE (CURR_CODE, CURR_DATE)
);

-- One currency made by a user; inserted in column order.
CREATE TABLE USERCURRMAS (
    CURR_CODE INTEGER NOT NULL, -- MAX(CURR_CODE) + 1 over all users
    CURR_NAME VARCHAR(255),     -- Currency name
    USERID    VARCHAR(60),      -- Owner
    CONSTRAINT PK_USERCURRMAS PRIMARY KEY (CURR_CODE)
);

-- One login of a user.
CREATE TABLE USERLOG (
    USERID  VARCHAR(60), -- User id
    LOGIN   TIMESTAMP,   -- Login time; written as text 'mm/dd/yyyy hh:nn:ss'
    LOGOUT  TIMESTAMP,   -- Logout time; NULL while logged in
    IP_ADDR VARCHAR(50), -- Machine address of the login
    CONSTRAINT UQ_USERLOG UNIQUE (USERID, LOGIN)
);

-- One program user: login data, login state and per-user settings. NULL settings take the
-- defaults named below.
CREATE TABLE USERMAS (
    USERID                   VARCHAR(60) NOT NULL, -- Login id, stored upper-case
    USERNAME                 VARCHAR(255),         -- User's name, stored upper-case. Also the key by which SETTINGS is looked up, so keep names unique
    PWD                      VARCHAR(255),         -- Self-describing salted hash (scheme, parameters, salt, hash), or an old plain password
    RIGHTS                   INTEGER,              -- 5 Admin, 4 Editor, 2 Sub-Editor, 1 Writer; no behaviour depends on it
    IP_ADDR                  VARCHAR(50),          -- Machine address of the current login; '-1' = logged out
    LOGIN                    TIMESTAMP,            -- Time of the current login
    LOGOUT                   TIMESTAMP,            -- Time of the last logout; written as text 'mm/dd/yyyy hh:nn:ss'
    SETTINGS                 VARCHAR(4000),        -- Ids of the components the user may use, each followed by ',' ('T6,S2,')
    NOOFREPORTS              VARCHAR(10),          -- Number of years of text reports; NULL = '1'
    FINANCE_YEARS            VARCHAR(10),          -- Number of financial years, '1' to '15'; NULL = '5'
    HISTORY_DAYS             VARCHAR(10),          -- Days of screen history kept; '-1' (also for NULL) = all
    CURR_CODE                VARCHAR(20),          -- User's currency: 'S' + number = system currency, a plain number = USERCURRMAS.CURR_CODE
    VALUESIN                 VARCHAR(10),          -- Unit of values, 'Cr.' or 'Mn.'; NULL = 'Cr.'
    COLOR_INDEX              VARCHAR(10),          -- User's colour scheme; NULL = '1'
    CHECK_FOR_LATEST_UPDATES CHAR(1),              -- 'T' on; anything else off
    PROMPT_CONNECTION        CHAR(1),              -- 'T' = ask before going online; anything else off
    SPREADEXP                VARCHAR(5),           -- Spreadsheet export: '1' Excel, '2' StarOffice, '3' OpenOffice; NULL = '1'
    DOCEXP                   VARCHAR(5),           -- Document export: '1' Word, '2' StarOffice, '3' OpenOffice Writer; NULL = '1'
    YEAREND                  VARCHAR(5),           -- Share-price year end: 'C' calendar, 'F' financial; NULL = 'C'
    FINSORTORDER             VARCHAR(10),          -- Order of years: 'Desc' or 'Asc' in this case ('Asc' is compared exactly); NULL = 'Desc'
    SPLITSCREENS             CHAR(1),              -- 'T' = split screens (compared exactly); 'F' or NULL = off
    MULTICOLS                CHAR(1),              -- 'T' or 'F'; 'F' for a new user; not read at login
    HOTKEY                   VARCHAR(8000),        -- Shortcut map: action name, '=', shortcut text, ',' for every action, e.g. 'Print=Ctrl+P,Quit=Ctrl+Q,'
    DEFAULTTAB               VARCHAR(100),         -- Component name of the tab sheet shown first; NULL = 'ZelvarSheet'
    DEFAULTPEER              VARCHAR(255),         -- Name of the user's default peer set
    CONSTRAINT PK_USERMAS PRIMARY KEY (USERID)
);

-- One dated rate of a system currency. Historic conversion in the screener needs exactly one row
-- a month, at least every March, also for the base currency 'S17' with rate 1.
CREATE TABLE CURRENCYRATES (
    CURR_CODE VARCHAR(30) NOT NULL, -- Currency code, begins with 'S', e.g. 'S17' (base currency)
    CURR_DATE TIMESTAMP NOT NULL,   -- Date of the rate; matched by month and year; the latest one is the current rate
    CURR_RATE DOUBLE PRECISION,     -- Base-currency units for one unit of the currency; figures are divided by it; 1 for 'S17'
    FLAG      CHAR(1),              -- Never null: the currency dialog lists only rows with FLAG <> 'C'; use 'F' for listed rows
    CONSTRAINT PK_CURRENCYRATES PRIMARY KEY (CURR_CODE, CURR_DATE)
);

CREATE TABLE TMPADMINISTRATOR (
    CO_CODE INTEGER NOT NULL, -- Company code, primary key
    CO_NAME VARCHAR(255),     -- Company name; may be null
    CONSTRAINT PK_TMPADMINISTRATOR PRIMARY KEY (CO_CODE)
);
