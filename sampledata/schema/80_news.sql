-- News, research articles and corporate events.

-- One research article on a company, category AGM REPORT. Joined unqualified with MASTER: no
-- column LNAME here, no column DATE there.
CREATE TABLE AGM (
    SNO          INTEGER NOT NULL,   -- Article number
    "DATE"       TIMESTAMP,          -- Article date; may be NULL; must be quoted in SQL
    INTRODUCTION VARCHAR(2000),      -- Caption; selected with DISTINCT; NULL shows ' - '
    SUBCAPTION   VARCHAR(2000),      -- Caption of HOT TOPICS articles
    TEXT         BLOB SUB_TYPE TEXT, -- Body (HTML)
    CO_CODE      INTEGER,
    CONSTRAINT PK_AGM PRIMARY KEY (SNO)
);
CREATE INDEX IX_AGM_CO_CODE ON AGM (CO_CODE);

-- Same columns as AGM. Category QUARTERLY ANALYSIS.
CREATE TABLE ANALYSIS (
    SNO INTEGER NOT NULL, "DATE" TIMESTAMP, INTRODUCTION VARCHAR(2000), SUBCAPTION VARCHAR(2000),
    TEXT BLOB SUB_TYPE TEXT, CO_CODE INTEGER,
    CONSTRAINT PK_ANALYSIS PRIMARY KEY (SNO)
);
CREATE INDEX IX_ANALYSIS_CO_CODE ON ANALYSIS (CO_CODE);

-- Same columns as AGM. Category ANALYST MEET.
CREATE TABLE ANALYSTMEET (
    SNO INTEGER NOT NULL, "DATE" TIMESTAMP, INTRODUCTION VARCHAR(2000), SUBCAPTION VARCHAR(2000),
    TEXT BLOB SUB_TYPE TEXT, CO_CODE INTEGER,
    CONSTRAINT PK_ANALYSTMEET PRIMARY KEY (SNO)
);
CREATE INDEX IX_ANALYSTMEET_CO_CODE ON ANALYSTMEET (CO_CODE);

-- One research article; a row marks the company as researched.
CREATE TABLE ARTICLES (
    SNO     INTEGER NOT NULL, -- Article number
    CO_CODE INTEGER,
    CONSTRAINT PK_ARTICLES PRIMARY KEY (SNO)
);
CREATE INDEX IX_ARTICLES_CO_CODE ON ARTICLES (CO_CODE);

-- Auditor's report of a company for one year.
CREATE TABLE AUDREP (
    CO_CODE INTEGER NOT NULL,
    "YEAR"  INTEGER NOT NULL,   -- Four-digit year; must be quoted in SQL
    MEMO    BLOB SUB_TYPE TEXT, -- Report text
    CONSTRAINT PK_AUDREP PRIMARY KEY (CO_CODE, "YEAR")
);

-- One broker or institution. Joined unqualified with BROKERRESEARCH: must have no column
-- CO_CODE, TYPE, PDFDATE, PDFTITLE or PDFLINK.
CREATE TABLE BROKERMAS (
    BROKERID   INTEGER NOT NULL, -- Broker id
    BROKERNAME VARCHAR(255),     -- Name
    CONSTRAINT PK_BROKERMAS PRIMARY KEY (BROKERID)
);

-- One research report (PDF) of a broker; selected with DISTINCT, so no BLOB columns.
CREATE TABLE BROKERRESEARCH (
    BROKERID  INTEGER NOT NULL,      -- Broker
    PDFDATE   TIMESTAMP NOT NULL,    -- Report date; sorted descending
    PDFTITLE  VARCHAR(500),          -- Company, industry or report title
    PDFLINK   VARCHAR(500) NOT NULL, -- File name below the data folder's 'Research\'
    RECOM     VARCHAR(255),          -- Recommendation; may be empty
    REMARKS   VARCHAR(2000),         -- Remarks
    CO_CODE   VARCHAR(30),           -- Company code as text, since SQL compares it with ''; filled for TYPE 'COMPANY'
    SEC_CODE  VARCHAR(30),           -- Industry code; filled for TYPE 'INDUSTRY'
    SEGMENTID INTEGER,               -- Segment; filled for TYPE 'SEGMENT'
    TYPE      VARCHAR(20),           -- 'COMPANY','SEGMENT','INDUSTRY'
    CONSTRAINT PK_BROKERRESEARCH PRIMARY KEY (BROKERID, PDFDATE, PDFLINK)
);
CREATE INDEX IX_BROKERRESEARCH_CO_CODE ON BROKERRESEARCH (CO_CODE);

-- Chairman's speech of a company for one year.
CREATE TABLE CHAIRMAN (
    CO_CODE     INTEGER NOT NULL,
    "YEAR"      INTEGER NOT NULL,   -- Four-digit year; must be quoted in SQL
    CHAIRREPORT BLOB SUB_TYPE TEXT, -- Report text
    CONSTRAINT PK_CHAIRMAN PRIMARY KEY (CO_CODE, "YEAR")
);

-- Management discussion of a company for one year.
CREATE TABLE CMDA (
    CO_CODE INTEGER NOT NULL,
    "YEAR"  INTEGER NOT NULL,   -- Four-digit year; must be quoted in SQL
    CMDA    BLOB SUB_TYPE TEXT, -- Report text; named like its table
    CONSTRAINT PK_CMDA PRIMARY KEY (CO_CODE, "YEAR")
);

-- Quarterly quick review of a company, category QUICK REVIEW(QUARTERLY).
CREATE TABLE CMTRY1 (
    CO_CODE    INTEGER NOT NULL,
    YRC        INTEGER NOT NULL,   -- Period YYYYMM; shown as the date
    TEXTLINE1  VARCHAR(2000),      -- Caption; selected with DISTINCT
    COMMENTARY BLOB SUB_TYPE TEXT, -- Body (HTML)
    CONSTRAINT PK_CMTRY1 PRIMARY KEY (CO_CODE, YRC)
);

-- Corporate-governance report of a company for one year.
CREATE TABLE COGREP (
    CO_CODE INTEGER NOT NULL,
    "YEAR"  INTEGER NOT NULL,   -- Four-digit year; must be quoted in SQL
    COGREP  BLOB SUB_TYPE TEXT, -- Report text; named like its table
    CONSTRAINT PK_COGREP PRIMARY KEY (CO_CODE, "YEAR")
);

-- Same columns as AGM. Category CORPORATE NEWS.
CREATE TABLE CORPNEWS (
    SNO INTEGER NOT NULL, "DATE" TIMESTAMP, INTRODUCTION VARCHAR(2000), SUBCAPTION VARCHAR(2000),
    TEXT BLOB SUB_TYPE TEXT, CO_CODE INTEGER,
    CONSTRAINT PK_CORPNEWS PRIMARY KEY (SNO)
);
CREATE INDEX IX_CORPNEWS_CO_CODE ON CORPNEWS (CO_CODE);

-- One corporate event. Joined unqualified with MASTER: must have no column CO_CODE or CO_NAME.
CREATE TABLE CORPORATEACTIONS (
    COCODE   INTEGER,
    INDCODE  VARCHAR(30),        -- Industry code = the selector's key after '6-'
    NEWSSUB  VARCHAR(1000),      -- Subject
    NEWSBODY BLOB SUB_TYPE TEXT, -- Text, with the same '~' markers as ZELVARNEWS.TEXT
    NEWSDATE TIMESTAMP           -- Event date at midnight
);

-- Directors' report of a company for one year.
CREATE TABLE DIRECTOR (
    CO_CODE     INTEGER NOT NULL,
    "YEAR"      INTEGER NOT NULL,   -- Four-digit year; must be quoted in SQL
    DIRECTORREP BLOB SUB_TYPE TEXT, -- Report text
    CONSTRAINT PK_DIRECTOR PRIMARY KEY (CO_CODE, "YEAR")
);

-- Same columns as AGM. Category FACE TO FACE.
CREATE TABLE FACETOFACE (
    SNO INTEGER NOT NULL, "DATE" TIMESTAMP, INTRODUCTION VARCHAR(2000), SUBCAPTION VARCHAR(2000),
    TEXT BLOB SUB_TYPE TEXT, CO_CODE INTEGER,
    CONSTRAINT PK_FACETOFACE PRIMARY KEY (SNO)
);
CREATE INDEX IX_FACETOFACE_CO_CODE ON FACETOFACE (CO_CODE);

-- Same columns as AGM. Category HOT TOPICS, captioned by SUBCAPTION.
CREATE TABLE HOTTOP (
    SNO INTEGER NOT NULL, "DATE" TIMESTAMP, INTRODUCTION VARCHAR(2000), SUBCAPTION VARCHAR(2000),
    TEXT BLOB SUB_TYPE TEXT, CO_CODE INTEGER,
    CONSTRAINT PK_HOTTOP PRIMARY KEY (SNO)
);
CREATE INDEX IX_HOTTOP_CO_CODE ON HOTTOP (CO_CODE);

-- One kind of corporate event.
CREATE TABLE MARK (
    MARKCODE  INTEGER NOT NULL, -- Code: 1 book closure, 2 record date, 4 board meeting, 12 ex-dividend, 14 ex-rights
    MARKNAME  VARCHAR(255),     -- Name, upper-case (compared exactly with captions), e.g. 'BOOK CLOSURE','BOARD MEETING'
    SHORTNAME VARCHAR(40),      -- Label of the mark in price charts
    MARKFLAG  CHAR(1),          -- 'F' = listed in the module 'BULLETIN', else 'T'
    CONSTRAINT PK_MARK PRIMARY KEY (MARKCODE)
);

-- One news item. Joined unqualified with MASTER, INDUSTRY, HOUSE, PEERSET: they must have no
-- column SR_NO, PUBCODE, DATE or CAPTION, and this table no CO_NAME, HSE_NAME or NEW_CODE.
CREATE TABLE NEWSCODE (
    SR_NO    INTEGER NOT NULL, -- Serial number, joined with NEWSTEXT
    "DATE"   TIMESTAMP,
    PUBCODE  VARCHAR(20),      -- Publication code
    CAPTION  VARCHAR(1000),    -- Headline; selected with DISTINCT
    CO_CODE  INTEGER,          -- Company code
    IND_TYPE VARCHAR(30),      -- Industry code, 109 coding
    HOUSE    VARCHAR(30),      -- Business-house code
    REP_TYPE INTEGER,          -- Kind of item; 13, 14, 15 and 17 = sector and commodity reports
    CONSTRAINT PK_NEWSCODE PRIMARY KEY (SR_NO)
);
CREATE INDEX IX_NEWSCODE_CO_CODE ON NEWSCODE (CO_CODE);
CREATE INDEX IX_NEWSCODE_DATE ON NEWSCODE ("DATE");
CREATE INDEX IX_NEWSCODE_IND_TYPE ON NEWSCODE (IND_TYPE);

-- One half-year of the news archive; each needs its own two tables, e.g. NEWSCODE2401 and
-- NEWSTEXT2401.
CREATE TABLE NEWSDBS (
    SNO         INTEGER NOT NULL, -- 1 = latest half-year, the highest = the oldest
    DBNAME      VARCHAR(100),     -- 'NEWS' + two-digit year + '01' (January to June) or '02', e.g. 'NEWS2401','NEWS2302'
    DBNAME_DESC VARCHAR(255),     -- Name in the period list; never empty
    STARTDATE   TIMESTAMP,        -- First day
    ENDDATE     TIMESTAMP,        -- Last day
    CONSTRAINT PK_NEWSDBS PRIMARY KEY (SNO)
);

-- One research item of the news-archive tree; without the table the branch is left out.
CREATE TABLE NEWSRESEARCH (
    CHILDID     VARCHAR(50) NOT NULL, -- Id, last part of the node data
    DISPLAYNAME VARCHAR(100),         -- Caption and kind of research: 'COMPANY','SEGMENT','INDUSTRY'
    ACTIVE      CHAR(1),              -- 'T' = shown
    CONSTRAINT PK_NEWSRESEARCH PRIMARY KEY (CHILDID)
);

-- Text of one news item of NEWSCODE.
CREATE TABLE NEWSTEXT (
    SR_NO   INTEGER NOT NULL,   -- Serial number of the item
    CAPTION VARCHAR(1000),      -- Headline
    MEMO    BLOB SUB_TYPE TEXT, -- Text of the item
    CONSTRAINT PK_NEWSTEXT PRIMARY KEY (SR_NO)
);

-- Same columns as AUDREP. Notes to accounts of a company for one year.
CREATE TABLE NOTES (
    CO_CODE INTEGER NOT NULL, "YEAR" INTEGER NOT NULL, MEMO BLOB SUB_TYPE TEXT,
    CONSTRAINT PK_NOTES PRIMARY KEY (CO_CODE, "YEAR")
);

-- One publication or group of publications; the source of PROC PALVOTREE.
CREATE TABLE PUBMASTER (
    PUBCODE     VARCHAR(20) NOT NULL, -- Upper-case (compared exactly). One character = group
    PUBNAME     VARCHAR(255),         -- Full name; NULL = not offered as default news page
    ACT_PUBNAME VARCHAR(255),         -- Name shown in the news-archive tree
    SPUBNAME    VARCHAR(100),         -- Short name
    COPYRIGHT   VARCHAR(1000),        -- Copyright text, may hold '[YYYY]'
    PUBTYPE     CHAR(1),              -- 'M' = monthly
    CONSTRAINT PK_PUBMASTER PRIMARY KEY (PUBCODE)
);

-- Same columns as AGM. Categories EQUITY RESEARCH and RESEARCH REPORT.
CREATE TABLE RESEARCH (
    SNO INTEGER NOT NULL, "DATE" TIMESTAMP, INTRODUCTION VARCHAR(2000), SUBCAPTION VARCHAR(2000),
    TEXT BLOB SUB_TYPE TEXT, CO_CODE INTEGER,
    CONSTRAINT PK_RESEARCH PRIMARY KEY (SNO)
);
CREATE INDEX IX_RESEARCH_CO_CODE ON RESEARCH (CO_CODE);

-- One market segment of research reports. Must have no column PDFDATE, PDFTITLE or PDFLINK (read
-- unqualified).
CREATE TABLE SEGMENTMAS (
    SEGMENTID   INTEGER NOT NULL, -- Segment id
    SEGMENTNAME VARCHAR(255),     -- Name
    CONSTRAINT PK_SEGMENTMAS PRIMARY KEY (SEGMENTID)
);

-- Offline news of one live-news category (named in DBFILENAME). HOTTOP, CORPNEWS and the other
-- article tables have the same columns and serve as well.
CREATE TABLE ZELVARNEWS (
    "DATE"     TIMESTAMP,          -- Date and time of the item; sorted descending; must be quoted in SQL
    SUBCAPTION VARCHAR(2000),      -- Subject
    TEXT       BLOB SUB_TYPE TEXT  -- News text with the markers '~p','~~p','~b','~~b','~r~','~lt~','~gt~'
);

-- One corporate event or notice of a company. The event kind's name is MARK.MARKNAME: no columns
-- MARKNAME or CO_NAME here.
CREATE TABLE SEBI (
    CO_CODE  INTEGER NOT NULL,
    SRDT     TIMESTAMP NOT NULL, -- Announcement date; date shown for marks 17 and 18
    MARK     INTEGER NOT NULL,   -- Event kind: 1 book closure, 2 record date, 4 board meeting, 12 ex-dividend, 14 ex-rights
    S_CODE   INTEGER NOT NULL,   -- Stock exchange: 1 BSE, 23 NSE
    SEC_CODE VARCHAR(40),        -- Security code; selected, not shown
    FROMDATE TIMESTAMP,          -- Event's first date; date shown for marks 1, 2, 4, 12 and 45
    TODATE   TIMESTAMP,          -- Event's last date; shown for mark 1
    XDATE    TIMESTAMP,          -- Ex date; shown for marks 14 and 15
    REDATE   TIMESTAMP,          -- Record date of a split (mark 39)
    NOTE     VARCHAR(8000),      -- Notice text, selected with DISTINCT
    REMARK   VARCHAR(2000),      -- Remark; the first 70 characters are shown
    AMOUNT   VARCHAR(60),        -- Split ratio or amount as text
    CONSTRAINT PK_SEBI PRIMARY KEY (CO_CODE, MARK, SRDT, S_CODE)
);
CREATE INDEX IX_SEBI_MARK ON SEBI (MARK);

-- Same columns as GENDISPFMT. One detail column of a corporate-event kind; FIELDNAME names a
-- column of SEBI; FIELDTYPE 'D' date, 'M' long text.
CREATE TABLE BULLETINDIPFMT (
    MAINMODULE VARCHAR(100), MODULE VARCHAR(100), SUBMODULE VARCHAR(255),
    SCREENERNODE VARCHAR(255), DISPTYPE VARCHAR(60), DISPLAY_DETAILED CHAR(1), ROWCOLNO INTEGER,
    DISPLAYORDER VARCHAR(10), DISPLAYNAME VARCHAR(255), CURROPT VARCHAR(10),
    FIELDNAME VARCHAR(2000), FIELDFROM VARCHAR(255), FIELDTYPE VARCHAR(5), SCREENER CHAR(1),
    ROWNO INTEGER NOT NULL, MDBNAME VARCHAR(100), LNKMDB VARCHAR(100), LNKTABLE VARCHAR(255),
    LNKFLD VARCHAR(255), DISPLNKMDB VARCHAR(100), DISPLNKTABLE VARCHAR(255),
    DISPLNKFLD VARCHAR(255), DISPFIELDFROM VARCHAR(50), SORDER VARCHAR(10), GRAPH CHAR(1),
    MARKCODE INTEGER NOT NULL, MARKNAME VARCHAR(120), FROMDT VARCHAR(100), TODT VARCHAR(100),
    TYPE VARCHAR(50), BOP VARCHAR(50), COLORFIELD VARCHAR(50),
    CONSTRAINT PK_BULLETINDIPFMT PRIMARY KEY (MARKCODE, ROWNO)
);

-- Same columns as NEWSCODE. News captions of January to June 2024; one such table per NEWSDBS
-- row, NEWSCODE + year + '01' or '02'.
CREATE TABLE NEWSCODE2401 (
    SR_NO INTEGER NOT NULL, "DATE" TIMESTAMP, PUBCODE VARCHAR(20), CAPTION VARCHAR(1000),
    CO_CODE INTEGER, IND_TYPE VARCHAR(30), HOUSE VARCHAR(30), REP_TYPE INTEGER,
    RECOMM VARCHAR(10),
    CONSTRAINT PK_NEWSCODE2401 PRIMARY KEY (SR_NO)
);
CREATE INDEX IX_NEWSCODE2401_CO_CODE ON NEWSCODE2401 (CO_CODE);
CREATE INDEX IX_NEWSCODE2401_DATE ON NEWSCODE2401 ("DATE");
CREATE INDEX IX_NEWSCODE2401_IND_TYPE ON NEWSCODE2401 (IND_TYPE);

-- Same columns as NEWSCODE2401. News captions of July to December 2023.
CREATE TABLE NEWSCODE2302 (
    SR_NO INTEGER NOT NULL, "DATE" TIMESTAMP, PUBCODE VARCHAR(20), CAPTION VARCHAR(1000),
    CO_CODE INTEGER, IND_TYPE VARCHAR(30), HOUSE VARCHAR(30), REP_TYPE INTEGER,
    RECOMM VARCHAR(10),
    CONSTRAINT PK_NEWSCODE2302 PRIMARY KEY (SR_NO)
);
CREATE INDEX IX_NEWSCODE2302_CO_CODE ON NEWSCODE2302 (CO_CODE);
CREATE INDEX IX_NEWSCODE2302_DATE ON NEWSCODE2302 ("DATE");
CREATE INDEX IX_NEWSCODE2302_IND_TYPE ON NEWSCODE2302 (IND_TYPE);

-- Same columns as NEWSTEXT. News texts of January to June 2024; one such table per NEWSDBS row,
-- NEWSTEXT + year + '01' or '02'.
CREATE TABLE NEWSTEXT2401 (
    SR_NO INTEGER NOT NULL, CAPTION VARCHAR(1000), MEMO BLOB SUB_TYPE TEXT,
    CONSTRAINT PK_NEWSTEXT2401 PRIMARY KEY (SR_NO)
);

-- Same columns as NEWSTEXT. News texts of July to December 2023.
CREATE TABLE NEWSTEXT2302 (
    SR_NO INTEGER NOT NULL, CAPTION VARCHAR(1000), MEMO BLOB SUB_TYPE TEXT,
    CONSTRAINT PK_NEWSTEXT2302 PRIMARY KEY (SR_NO)
);

-- One kind of news report.
CREATE TABLE REPORTTYPE (
    REP_TYPE INTEGER NOT NULL, -- 13 sector outlook, 14 news (hides the button bar), 15 sector trend, 17 commodity trend
    REP_NAME VARCHAR(100),     -- Equal to the node's HChild: 'SECTOR OUTLOOK', 'NEWS', 'SECTOR TREND', 'COMMODITY TREND'
    CONSTRAINT PK_REPORTTYPE PRIMARY KEY (REP_TYPE)
);

-- One announcement type.
CREATE TABLE ANCMTNEW (
    ANC_CODE INTEGER NOT NULL, -- Announcement type code; joined with SEBINEW.ANC_TYPE
    ANC_NAME VARCHAR(255),     -- Announcement type's name, for lookup display
    CONSTRAINT PK_ANCMTNEW PRIMARY KEY (ANC_CODE)
);

-- Same columns as SEBI. Corporate announcements read by the bulletin and the screener in place
-- of SEBI; needs CO_CODE, MARK and the columns that BULLETINDIPFMTSEBINEW names.
CREATE TABLE SEBINEW (
    CO_CODE INTEGER NOT NULL, SRDT TIMESTAMP NOT NULL, MARK INTEGER NOT NULL, S_CODE INTEGER,
    SEC_CODE VARCHAR(40), FROMDATE TIMESTAMP, TODATE TIMESTAMP, XDATE TIMESTAMP, REDATE TIMESTAMP,
    NOTE VARCHAR(8000), REMARK VARCHAR(2000), AMOUNT VARCHAR(60), ANC_TYPE INTEGER,
    CONSTRAINT PK_SEBINEW PRIMARY KEY (CO_CODE, MARK, SRDT)
);
CREATE INDEX IX_SEBINEW_MARK ON SEBINEW (MARK);

-- Same columns as BULLETINDIPFMT. Fields of SEBINEW that the bulletin shows per event kind and
-- the screener offers.
CREATE TABLE BULLETINDIPFMTSEBINEW (
    MAINMODULE VARCHAR(100), MODULE VARCHAR(100), SUBMODULE VARCHAR(255),
    SCREENERNODE VARCHAR(255), DISPTYPE VARCHAR(60), DISPLAY_DETAILED CHAR(1), ROWCOLNO INTEGER,
    DISPLAYORDER VARCHAR(10), DISPLAYNAME VARCHAR(255), CURROPT VARCHAR(10),
    FIELDNAME VARCHAR(2000), FIELDFROM VARCHAR(255), FIELDTYPE VARCHAR(5), SCREENER CHAR(1),
    ROWNO INTEGER NOT NULL, MDBNAME VARCHAR(100), LNKMDB VARCHAR(100), LNKTABLE VARCHAR(255),
    LNKFLD VARCHAR(255), DISPLNKMDB VARCHAR(100), DISPLNKTABLE VARCHAR(255),
    DISPLNKFLD VARCHAR(255), DISPFIELDFROM VARCHAR(50), SORDER VARCHAR(10), GRAPH CHAR(1),
    MARKCODE INTEGER NOT NULL, MARKNAME VARCHAR(120), FROMDT VARCHAR(100), TODT VARCHAR(100),
    TYPE VARCHAR(50), BOP VARCHAR(50), COLORFIELD VARCHAR(50),
    CONSTRAINT PK_BULLETINDIPFMTSEBINEW PRIMARY KEY (MARKCODE, ROWNO)
);

-- Where PDF files come from: the folder on the network for each kind.
CREATE TABLE STATSURLS (
    KIND VARCHAR(20) NOT NULL, -- 'RESEARCH' or 'SECTOR'
    URL  VARCHAR(1000),        -- Address, without '/' at its end
    CONSTRAINT PK_STATSURLS PRIMARY KEY (KIND)
);
