-- Commodities, sectors, products and transfer pricing.

-- One commodity of the company database.
CREATE TABLE CDTYMAS (
    COMMCODE INTEGER NOT NULL, -- Commodity code
    COMMNAME VARCHAR(255),     -- Name; sort column, compared by equality
    CONSTRAINT PK_CDTYMAS PRIMARY KEY (COMMCODE)
);

-- One product of a commodity.
CREATE TABLE COMMPRODLINKS (
    COMMODITYCODE VARCHAR(30), -- Commodity code
    PROD_CODE     VARCHAR(30)  -- Product code; NULL is left out
);

-- One value of a commodity on a date.
CREATE TABLE CDTYDATA (
    COMMCODE INTEGER NOT NULL,   -- Commodity code
    "DATE"   TIMESTAMP NOT NULL, -- Date of the value; must be quoted in SQL
    DATA     DOUBLE PRECISION,   -- Price or quantity, shown as stored
    CONSTRAINT PK_CDTYDATA PRIMARY KEY (COMMCODE, "DATE")
);

-- One series (price or production) of a commodity.
CREATE TABLE CDTYPROD (
    COMMCODE INTEGER NOT NULL, -- Commodity code
    TYPE     CHAR(1) NOT NULL, -- 'P' price, 'Q' production
    UNIT     VARCHAR(120),     -- Unit of the series, shown as heading
    CONSTRAINT PK_CDTYPROD PRIMARY KEY (COMMCODE, TYPE)
);

-- Same columns as AGM. One sector article, belonging to up to four industries; must have no
-- column LNAME.
CREATE TABLE SECTOR (
    SNO INTEGER NOT NULL, "DATE" TIMESTAMP, INTRODUCTION VARCHAR(2000), SUBCAPTION VARCHAR(2000),
    TEXT BLOB SUB_TYPE TEXT, CO_CODE INTEGER, SECTIONNAME VARCHAR(120), IND_CODE INTEGER,
    IND_CODE1 INTEGER, IND_CODE2 INTEGER, IND_CODE3 INTEGER,
    CONSTRAINT PK_SECTOR PRIMARY KEY (SNO)
);

-- One country; also selection kind K = 'COUNTRY': every kind K needs a table K + MASTER like
-- this one and a column K in CDTYMAS_KIV.
CREATE TABLE COUNTRYMASTER (
    CODE VARCHAR(30) NOT NULL, -- Code
    NAME VARCHAR(255),         -- Name; sort column
    CONSTRAINT PK_COUNTRYMASTER PRIMARY KEY (CODE)
);

-- Same columns as COUNTRYMASTER. One market; selection kind K = 'MARKET'.
CREATE TABLE MARKETMASTER (
    CODE VARCHAR(30) NOT NULL, NAME VARCHAR(255),
    CONSTRAINT PK_MARKETMASTER PRIMARY KEY (CODE)
);

-- Same columns as COUNTRYMASTER. One grade of a commodity; selection kind K = 'GRADE'.
CREATE TABLE GRADEMASTER (
    CODE VARCHAR(30) NOT NULL, NAME VARCHAR(255),
    CONSTRAINT PK_GRADEMASTER PRIMARY KEY (CODE)
);

-- One annual-update article of a sector or commodity; read with SELECT * by position, so the
-- column order counts.
CREATE TABLE ANNUALUPDATE (
    ANNUALUPDATECODE INTEGER NOT NULL,   -- Key; must be column 1
    CAPTION          VARCHAR(255),       -- Caption; must be column 2; the text 'NULL' is not shown
    RECOMM           VARCHAR(255),       -- Shown under 'Rec.'; must be column 3; the text 'NULL' is not shown
    UPDDATE          TIMESTAMP,          -- Date of the update, not read; must be column 4
    ARTTEXT          BLOB SUB_TYPE TEXT, -- Article text, HTML body; must be column 5
    CONSTRAINT PK_ANNUALUPDATE PRIMARY KEY (ANNUALUPDATECODE)
);

-- Links an annual update to a commodity.
CREATE TABLE ANNUPDCOMMLINKS (
    COMMODITYCODE    VARCHAR(30) NOT NULL, -- Commodity code
    ANNUALUPDATECODE INTEGER NOT NULL,     -- Annual update
    CONSTRAINT PK_ANNUPDCOMMLINKS PRIMARY KEY (COMMODITYCODE, ANNUALUPDATECODE)
);

-- Links an annual update to a sector.
CREATE TABLE ANNUPDSECTORLINKS (
    SECTORCODE       INTEGER, -- Sector code
    ANNUALUPDATECODE INTEGER  -- Annual update; may be NULL
);
CREATE INDEX IX_ANNUPDSECTORLINKS ON ANNUPDSECTORLINKS (SECTORCODE, ANNUALUPDATECODE);

-- Master row of a unique commodity's domestic price series, with one code column per selection
-- kind K (see COUNTRYMASTER).
CREATE TABLE CDTYMAS_KIV (
    UNIQUECOMMCODE VARCHAR(30) NOT NULL, -- Unique commodity code
    MARKET         VARCHAR(30),          -- Market of the series
    GRADE          VARCHAR(30),          -- Grade of the series
    COUNTRY        VARCHAR(30),          -- Country of the series
    CONSTRAINT PK_CDTYMAS_KIV PRIMARY KEY (UNIQUECOMMCODE)
);

-- Same columns as CDTYMAS_KIV. International price series.
CREATE TABLE INTCDTYMAS_KIV (
    UNIQUECOMMCODE VARCHAR(30) NOT NULL, MARKET VARCHAR(30), GRADE VARCHAR(30),
    COUNTRY VARCHAR(30),
    CONSTRAINT PK_INTCDTYMAS_KIV PRIMARY KEY (UNIQUECOMMCODE)
);

-- Dated price series behind the sub-module 'PRICE'. Such tables need both code columns and no
-- reserved column names.
CREATE TABLE CDTYDATA_KIV (
    COMMODITYCODE  VARCHAR(30),          -- Main commodity; join column when LNKFLD and LINKWITH are 'COMMODITYCODE'
    UNIQUECOMMCODE VARCHAR(30) NOT NULL, -- Unique commodity; join column when LNKFLD and LINKWITH are 'UNIQUECOMMCODE'
    CDDATE         TIMESTAMP NOT NULL,   -- Date
    CDDATA         DOUBLE PRECISION,     -- Price, index value or quantity
    CONSTRAINT PK_CDTYDATA_KIV PRIMARY KEY (UNIQUECOMMCODE, CDDATE)
);

-- Same columns as CDTYDATA_KIV. International prices, sub-module 'INTERNATIONAL PRICE'.
CREATE TABLE INTCDTYDATA_KIV (
    COMMODITYCODE VARCHAR(30), UNIQUECOMMCODE VARCHAR(30) NOT NULL, CDDATE TIMESTAMP NOT NULL,
    CDDATA DOUBLE PRECISION,
    CONSTRAINT PK_INTCDTYDATA_KIV PRIMARY KEY (UNIQUECOMMCODE, CDDATE)
);

-- Same columns as CDTYDATA_KIV. Price-index series, sub-module 'PRICE INDEX'.
CREATE TABLE WPIDATA_KIV (
    COMMODITYCODE VARCHAR(30), UNIQUECOMMCODE VARCHAR(30) NOT NULL, CDDATE TIMESTAMP NOT NULL,
    CDDATA DOUBLE PRECISION,
    CONSTRAINT PK_WPIDATA_KIV PRIMARY KEY (UNIQUECOMMCODE, CDDATE)
);

-- Same columns as CDTYDATA_KIV. Production series, sub-module 'PRODUCTION'.
CREATE TABLE CSOPRODDATA_KIV (
    COMMODITYCODE VARCHAR(30), UNIQUECOMMCODE VARCHAR(30) NOT NULL, CDDATE TIMESTAMP NOT NULL,
    CDDATA DOUBLE PRECISION,
    CONSTRAINT PK_CSOPRODDATA_KIV PRIMARY KEY (UNIQUECOMMCODE, CDDATE)
);

-- Monthly imports, sub-modules 'IMPORTS' and 'IMPORTS COUNTRYWISE'.
CREATE TABLE FTCOMIMPDATA_KIV (
    COMMODITYCODE  VARCHAR(30),          -- Main commodity
    UNIQUECOMMCODE VARCHAR(30) NOT NULL, -- Unique commodity
    COUNTRY        VARCHAR(30) NOT NULL, -- Country of origin or destination
    YRC            INTEGER NOT NULL,     -- Month YYYYMM; period field 'YRC' with FREQUENCYDATATYPE 'Q'
    QTY            DOUBLE PRECISION,     -- Quantity
    VAL            DOUBLE PRECISION,     -- Value
    CONSTRAINT PK_FTCOMIMPDATA_KIV PRIMARY KEY (UNIQUECOMMCODE, COUNTRY, YRC)
);

-- Same columns as FTCOMIMPDATA_KIV. Monthly exports, sub-modules 'EXPORTS' and 'EXPORTS
-- COUNTRYWISE'.
CREATE TABLE FTCOMEXPDATA_KIV (
    COMMODITYCODE VARCHAR(30), UNIQUECOMMCODE VARCHAR(30) NOT NULL, COUNTRY VARCHAR(30) NOT NULL,
    YRC INTEGER NOT NULL, QTY DOUBLE PRECISION, VAL DOUBLE PRECISION,
    CONSTRAINT PK_FTCOMEXPDATA_KIV PRIMARY KEY (UNIQUECOMMCODE, COUNTRY, YRC)
);

-- Latest domestic price of a unique commodity with its variances; several rows per commodity are
-- listed, newest first.
CREATE TABLE CDTYVAR (
    UNIQUECOMMCODE VARCHAR(30) NOT NULL, -- Unique commodity code
    CDDATE         TIMESTAMP NOT NULL,   -- Price date
    CDDATA         DOUBLE PRECISION,     -- Latest price
    PMDATAVAR      DOUBLE PRECISION,     -- One-month variance, per cent
    PQDATAVAR      DOUBLE PRECISION,     -- Three-month variance, per cent
    PHDATAVAR      DOUBLE PRECISION,     -- Six-month variance, per cent
    PYDATAVAR      DOUBLE PRECISION,     -- One-year variance, per cent
    CONSTRAINT PK_CDTYVAR PRIMARY KEY (UNIQUECOMMCODE, CDDATE)
);

-- Same columns as CDTYVAR. International prices.
CREATE TABLE INTCDTYVAR (
    UNIQUECOMMCODE VARCHAR(30) NOT NULL, CDDATE TIMESTAMP NOT NULL, CDDATA DOUBLE PRECISION,
    PMDATAVAR DOUBLE PRECISION, PQDATAVAR DOUBLE PRECISION, PHDATAVAR DOUBLE PRECISION,
    PYDATAVAR DOUBLE PRECISION,
    CONSTRAINT PK_INTCDTYVAR PRIMARY KEY (UNIQUECOMMCODE, CDDATE)
);

-- Links a main commodity to one of its unique commodities; link table (LNKTBL) of the sub-
-- modules.
CREATE TABLE COMMMASTLINKS (
    COMMODITYCODE  VARCHAR(30) NOT NULL, -- Main commodity
    UNIQUECOMMCODE VARCHAR(30) NOT NULL, -- Unique commodity
    CONSTRAINT PK_COMMMASTLINKS PRIMARY KEY (COMMODITYCODE, UNIQUECOMMCODE)
);

-- One main commodity.
CREATE TABLE COMMODITYMASTER_KIV (
    COMMODITYCODE VARCHAR(30) NOT NULL, -- Commodity code
    COMMODITYNAME VARCHAR(255),         -- Name; sort column; read unqualified beside COMMSUBMODULES, which must not have it
    CONSTRAINT PK_COMMODITYMASTER_KIV PRIMARY KEY (COMMODITYCODE)
);

-- One company that produces a commodity.
CREATE TABLE COMMPRODUCERS (
    COMMODITYCODE VARCHAR(30) NOT NULL, -- Commodity code
    CO_CODE       INTEGER NOT NULL,
    HSCODES       VARCHAR(30) NOT NULL, -- One product code, equal to FINPROD.PRCODEN
    CONSTRAINT PK_COMMPRODUCERS PRIMARY KEY (COMMODITYCODE, CO_CODE, HSCODES)
);
CREATE INDEX IX_COMMPRODUCERS_CO_CODE ON COMMPRODUCERS (CO_CODE);

-- Same columns as COMMPRODUCERS. Companies that consume a commodity; HSCODES equals
-- RAWPROD.PRCODEN.
CREATE TABLE COMMUSERS (
    COMMODITYCODE VARCHAR(30) NOT NULL, CO_CODE INTEGER NOT NULL, HSCODES VARCHAR(30) NOT NULL,
    CONSTRAINT PK_COMMUSERS PRIMARY KEY (COMMODITYCODE, CO_CODE, HSCODES)
);
CREATE INDEX IX_COMMUSERS_CO_CODE ON COMMUSERS (CO_CODE);

-- Links a commodity to a sector that makes or uses it.
CREATE TABLE COMMSECTORLINKS (
    COMMODITYCODE VARCHAR(30) NOT NULL, -- Commodity code
    SECTORCODE    INTEGER NOT NULL,     -- Sector code
    FR            CHAR(1) NOT NULL,     -- 'F' = finished product of the sector, 'R' = raw material
    CONSTRAINT PK_COMMSECTORLINKS PRIMARY KEY (COMMODITYCODE, SECTORCODE, FR)
);

-- One sub-module (view) of a commodity: its data table, periods, chart and input panel. NULL
-- texts read as empty.
CREATE TABLE COMMSUBMODULES (
    COMMODITYCODE     VARCHAR(30) NOT NULL,  -- Commodity code
    MAINMODULE        VARCHAR(100),          -- Parent group in the node data, e.g. 'COMMODITY SHEET'
    MODULE            VARCHAR(100) NOT NULL, -- Module; mostly equal to SUBMODULE; 'PRICE' or 'INTERNATIONAL PRICE' for all price views
    SUBMODULE         VARCHAR(100) NOT NULL, -- 'PRICE','INTERNATIONAL PRICE','PRICE INDEX','PRODUCTION','EXPORTS','IMPORTS','EXPORTS COUNTRYWISE'
    SUBMODULEDISPTEXT VARCHAR(255),          -- Caption in the tree and in the additional-information popup; empty = not in the popup
    SHOWINTREE        INTEGER,               -- Order in the tree; 0 = not in the tree
    ACTIVE            CHAR(1),               -- 'T' = in use
    SUBMODULEID       INTEGER,               -- Id of the layout rows in GENDISPFMT_KIV; 31 (and 311) domestic price, 131 international price
    FREQUENCY         VARCHAR(255),          -- Period field of FIELDFROM: a column, or 'FORMATDATETIME(column,''yyyymm'')'
    FIELDFROM         VARCHAR(100),          -- Data table, e.g. 'CDTYDATA_KIV'
    MDBNAME           VARCHAR(100),          -- Data file name
    PERIOD            VARCHAR(20),           -- Number of periods or years shown, decimals such as '1.5' allowed
    FIXEDROWS         INTEGER,               -- Fixed rows of the grid
    FIXEDCOLS         INTEGER,               -- Fixed columns of the grid
    VARIANCE          CHAR(1),               -- 'T' = variance view between two periods, else 'F'
    VARFREQUENCY      VARCHAR(10),           -- Unit of the variance step: 'Y' (years) only
    VARPERIOD         INTEGER,               -- Variance step, number of VARFREQUENCY units
    ORDERBY           VARCHAR(255),          -- Extra sort column of FIELDFROM, or a FORMATDATETIME expression; may be empty
    GRAPHID           INTEGER,               -- Chart; NULL = none
    FREQUENCYDATATYPE VARCHAR(10),           -- How periods are stored: 'D' dated rows, 'Q' YYYYMM keys; others give no period list
    PERIODDATATYPE    VARCHAR(10),           -- How periods are shown: 'D' daily, 'W' weekly, 'M' monthly, 'Y' yearly, 'T' variance by time
    LNKMDB            VARCHAR(100),          -- Data file of the link table; empty together with LNKTBL = no link table
    LNKTBL            VARCHAR(100),          -- Link table from data table to commodity, 'COMMMASTLINKS'
    LNKFLD            VARCHAR(100),          -- Join column, present in LNKTBL and FIELDFROM; same value as LINKWITH
    LINKWITH          VARCHAR(100),          -- Column of LNKTBL and FIELDFROM compared with the code passed: 'COMMODITYCODE'
    LEVELNO           INTEGER,               -- Number of levels offered as 'Level 1' to 'Level n'; 0 or NULL = none
    PANELID           INTEGER,               -- Input panel to build; NULL = none
    DISPINPANEL       VARCHAR(20),           -- Selected with LEVELNO, not used
    ADDITIONALINFO    CHAR(1),               -- 'T' = listed in the additional-information popup
    CONSTRAINT PK_COMMSUBMODULES PRIMARY KEY (COMMODITYCODE, MODULE, SUBMODULE)
);

-- Latest production of a unique commodity with its variances.
CREATE TABLE CSOPRODVAR (
    UNIQUECOMMCODE VARCHAR(30) NOT NULL, -- Unique commodity code
    CMDATE         TIMESTAMP,            -- Month of the latest figure
    CMDATA         DOUBLE PRECISION,     -- Latest production
    PMVAR          DOUBLE PRECISION,     -- One-month variance, per cent
    PQVAR          DOUBLE PRECISION,     -- Three-month variance, per cent
    PHVAR          DOUBLE PRECISION,     -- Six-month variance, per cent
    PYVAR          DOUBLE PRECISION,     -- One-year variance, per cent
    CONSTRAINT PK_CSOPRODVAR PRIMARY KEY (UNIQUECOMMCODE)
);

-- One grid row of a customised screen.
CREATE TABLE CUSTOMSCREENDISPLAY (
    SCREENERID  VARCHAR(100) NOT NULL, -- Screen id = trimmed HChild of the tree node
    ROWNO       INTEGER NOT NULL,      -- Row order; in group screens also the grid row, from 1; there row 1 must be the year row
    FIELDNAME   VARCHAR(2000),         -- SQL expression over columns of the FIELDFROM tables; empty = heading row
    DISPLAYNAME VARCHAR(255),          -- Caption
    BOLD        VARCHAR(10),           -- 'T' = bold row
    CURROPT     VARCHAR(10),           -- Currency letter; 'N' = not converted and shown without decimals
    COLORFIELD  VARCHAR(50),           -- Colour name of the user's scheme; containing 'SEPERATORCOLOR' = separator row
    FONTFIELD   VARCHAR(50),           -- Font name of the user's scheme; empty = none
    FIELDFROM   VARCHAR(255),          -- Source table, in company screens also a comma list
    MDBNAME     VARCHAR(100),          -- Non-empty = the row's table joins the query of group screens
    DISPLAY     CHAR(1),               -- 'T' = row shown
    CONSTRAINT PK_CUSTOMSCREENDISPLAY PRIMARY KEY (SCREENERID, ROWNO)
);

-- One stored SQL query with its captions and year selection.
CREATE TABLE CUSTQRYTABLE (
    SCREENERID  VARCHAR(100) NOT NULL, -- HChild
    DISPLAYNAME VARCHAR(2000),         -- Comma-separated captions: caption 1 = period key, caption k = result field k (fields counted from 0)
    QUERYTEXT   BLOB SUB_TYPE TEXT,    -- SQL with place-holders +Code+, +YrcLst+, +YrcLst1+, +YrcLst2+, +User+ (compared exactly)
    QRYPARAM    VARCHAR(255),          -- Selected, not used
    QRYPARAMFLD VARCHAR(255),          -- Selected, not used
    SELECTPARAM INTEGER,               -- 0 = no period bar, 1 = From/To bar, 2 = with the Standalone/Consolidated choice
    SELECTFIELD VARCHAR(100),          -- Column of SELECTTABLE whose distinct values are the selectable years
    SELECTTABLE VARCHAR(100),          -- Table of SELECTFIELD
    CONSTRAINT PK_CUSTQRYTABLE PRIMARY KEY (SCREENERID)
);

-- One BPO activity of a company.
CREATE TABLE DBDBPOD (
    CODE     INTEGER NOT NULL, -- Company code of the BPO list (its own numbering, not joined with MASTER)
    LNAME    VARCHAR(255),     -- Company name; sort column; compared with the name shown
    B_CODE   INTEGER NOT NULL, -- Activity code
    ACTIVITY VARCHAR(255),     -- Activity name (as DBDBPOM.NAME); sort column
    CONSTRAINT PK_DBDBPOD PRIMARY KEY (CODE, B_CODE)
);

-- One BPO activity.
CREATE TABLE DBDBPOM (
    B_CODE INTEGER NOT NULL, -- Activity code
    NAME   VARCHAR(255),     -- Activity name; sort column
    CONSTRAINT PK_DBDBPOM PRIMARY KEY (B_CODE)
);

-- One company that makes a generic drug.
CREATE TABLE DBDGEND (
    G_CODE  INTEGER NOT NULL, -- Generic-drug code
    CO_CODE INTEGER NOT NULL,
    CONSTRAINT PK_DBDGEND PRIMARY KEY (G_CODE, CO_CODE)
);
CREATE INDEX IX_DBDGEND_CO_CODE ON DBDGEND (CO_CODE);

-- One generic drug.
CREATE TABLE DBDGENM (
    G_CODE    INTEGER NOT NULL, -- Generic-drug code
    GENERIC_1 VARCHAR(255),     -- Drug name; matched by its first letter, or by a digit 1-9, '(' or '{'; sort column
    CONSTRAINT PK_DBDGENM PRIMARY KEY (G_CODE)
);

-- One row of the common-size cost, sales, profit and benchmark tables.
CREATE TABLE FINSTAT (
    SRNO        INTEGER NOT NULL, -- Row order
    DESCRIPTION VARCHAR(255),     -- Caption
    DETAILS     VARCHAR(2000),    -- SQL expression over columns of AG, PL1 and PL2 (qualify shared names), e.g. 'ag.sto'
    CONSTRAINT PK_FINSTAT PRIMARY KEY (SRNO)
);

-- Latest month's imports of a unique commodity with variances.
CREATE TABLE FTCOMIMPVAR (
    UNIQUECOMMCODE VARCHAR(30) NOT NULL, -- Unique commodity code
    "DATE"         TIMESTAMP,            -- Latest month (exports call it LMDATE); must be quoted in SQL
    LMQTY          DOUBLE PRECISION,     -- Latest month's quantity
    LMVAL          DOUBLE PRECISION,     -- Latest month's value
    PMQTYVAR       DOUBLE PRECISION,     -- One-month quantity variance, per cent
    PMVALVAR       DOUBLE PRECISION,     -- One-month value variance, per cent
    "3MQTYVAR"     DOUBLE PRECISION,     -- Three-month quantity variance, per cent; must be quoted in SQL
    "3MVALVAR"     DOUBLE PRECISION,     -- Three-month value variance, per cent; must be quoted in SQL
    "6MQTYVAR"     DOUBLE PRECISION,     -- Six-month quantity variance, per cent; must be quoted in SQL
    "6MVALVAR"     DOUBLE PRECISION,     -- Six-month value variance, per cent; must be quoted in SQL
    "1YQTYVAR"     DOUBLE PRECISION,     -- One-year quantity variance, per cent; must be quoted in SQL
    "1YVALVAR"     DOUBLE PRECISION,     -- One-year value variance, per cent; must be quoted in SQL
    CONSTRAINT PK_FTCOMIMPVAR PRIMARY KEY (UNIQUECOMMCODE)
);

-- Latest month's exports of a unique commodity with variances.
CREATE TABLE FTCOMEXPVAR (
    UNIQUECOMMCODE VARCHAR(30) NOT NULL, -- Unique commodity code
    LMDATE         TIMESTAMP,            -- Latest month (imports call it DATE)
    LMQTY          DOUBLE PRECISION,     -- Latest month's quantity
    LMVAL          DOUBLE PRECISION,     -- Latest month's value
    PMQTYVAR       DOUBLE PRECISION,     -- One-month quantity variance, per cent
    PMVALVAR       DOUBLE PRECISION,     -- One-month value variance, per cent
    "3MQTYVAR"     DOUBLE PRECISION,     -- Three-month quantity variance, per cent; must be quoted in SQL
    "3MVALVAR"     DOUBLE PRECISION,     -- Three-month value variance, per cent; must be quoted in SQL
    "6MQTYVAR"     DOUBLE PRECISION,     -- Six-month quantity variance, per cent; must be quoted in SQL
    "6MVALVAR"     DOUBLE PRECISION,     -- Six-month value variance, per cent; must be quoted in SQL
    "1YQTYVAR"     DOUBLE PRECISION,     -- One-year quantity variance, per cent; must be quoted in SQL
    "1YVALVAR"     DOUBLE PRECISION,     -- One-year value variance, per cent; must be quoted in SQL
    CONSTRAINT PK_FTCOMEXPVAR PRIMARY KEY (UNIQUECOMMCODE)
);

-- Same columns as FTCOMEXPVAR. One row per unique commodity and country; rows with LMVAL and
-- LMQTY both 0 are not listed.
CREATE TABLE FTCOMCTREXPVAR (
    UNIQUECOMMCODE VARCHAR(30) NOT NULL, LMDATE TIMESTAMP, LMQTY DOUBLE PRECISION,
    LMVAL DOUBLE PRECISION, PMQTYVAR DOUBLE PRECISION, PMVALVAR DOUBLE PRECISION,
    "3MQTYVAR" DOUBLE PRECISION, "3MVALVAR" DOUBLE PRECISION, "6MQTYVAR" DOUBLE PRECISION,
    "6MVALVAR" DOUBLE PRECISION, "1YQTYVAR" DOUBLE PRECISION, "1YVALVAR" DOUBLE PRECISION,
    COUNTRY VARCHAR(30) NOT NULL,
    CONSTRAINT PK_FTCOMCTREXPVAR PRIMARY KEY (UNIQUECOMMCODE, COUNTRY)
);

-- One heading cell or data field of a sub-module's grid.
CREATE TABLE GENDISPFMT_KIV (
    SUBMODULEID     INTEGER NOT NULL, -- Owner sub-module
    ROWNO           INTEGER NOT NULL, -- Grid row of the heading; the largest = first data row
    COLNO           INTEGER NOT NULL, -- Grid column of the heading and first value; the largest = first period column of yearly layouts
    COLMERGE        INTEGER,          -- Columns merged when above 1; on the INCROWORCOL 'C' row: width of a period block
    REPEATCOLSAFTER INTEGER,          -- Above 0: heading and value are repeated every n columns; NULL = 0
    DISPLAYNAME     VARCHAR(255),     -- Heading
    NEXTSUBMODULEID INTEGER,          -- On the 'NEXTLEVELID' row: next level's sub-module
    FIELDNAME       VARCHAR(2000),    -- Column of FIELDFROM, or an SQL expression (with '.', FORMATDATETIME( or an aggregate)
    FIELDFROM       VARCHAR(100),     -- Table of the field
    AGGFIELD        CHAR(1),          -- 'T' = FIELDNAME is an aggregate expression, selected as written
    ADDINSELECTQRY  CHAR(1),          -- 'T' = select the field again although already selected
    HIDDENCOLROW    CHAR(1),          -- 'C' = column COLNO hidden, 'R' = row ROWNO hidden, NULL = shown
    INCROWORCOL     CHAR(1),          -- 'R' = row key, its periods go down; 'C' = periods go across in blocks; NULL = neither
    GROUPBY         CHAR(1),          -- 'T' = the field joins GROUP BY
    GROUPBYORDER    INTEGER,          -- Position of a next-level field in GROUP BY; -1 = not grouped
    ORDERBYORDER    INTEGER,          -- 0 = ORDER BY descending, 1 = ascending, -1 = not ordered
    ALIGN           VARCHAR(20),      -- 'CENTER', 'RIGHT', anything else left
    BOLD            VARCHAR(10),
    AUTOSIZECOLUMN  VARCHAR(10),
    FIELDCOUNT      INTEGER,          -- Variance view: number of periods back of the field's second period
    LNKFLD          VARCHAR(100),     -- Column of LNKTABLE in a link condition
    LNKTABLE        VARCHAR(100),     -- Table of the link condition
    DISPLNKTABLE    VARCHAR(100),     -- Join partner; empty = compare with the clicked row's value or the commodity code
    DISPLNKFLD      VARCHAR(100),     -- Column of the join partner
    LNKMDB          VARCHAR(100),     -- Data file of LNKTABLE; must equal COMMSUBMODULES.MDBNAME, else another data file is looked for
    FIELDTYPE       VARCHAR(10),      -- 'N' = the link value is a number, else a text
    NEXTLEVELFLD    VARCHAR(255),     -- Extra field selected for the next level
    NEXTLEVELTABLE  VARCHAR(100),     -- Table of NEXTLEVELFLD
    CONDITION       VARCHAR(2000),    -- WHERE fragment added with AND
    SPACE           INTEGER,          -- Blanks added to the indent of rows inserted in place; NULL = none
    COLORFIELD      VARCHAR(50),      -- Colour of rows inserted in place as a decimal colour number, e.g. '12774378'
    CONSTRAINT PK_GENDISPFMT_KIV PRIMARY KEY (SUBMODULEID, ROWNO, COLNO)
);

-- One chart of a sub-module.
CREATE TABLE GRAPHDISPFMT (
    GRAPHID           INTEGER NOT NULL, -- Chart id
    XAXIS             VARCHAR(2000),    -- Field of the X axis, matched without case against the selected fields ('[TABLE].[FIELD]' or an expression)
    YAXIS             VARCHAR(2000),    -- Field of the Y axis, matched likewise
    DATEINXORYAXIS    CHAR(1),          -- 'X' = periods along X, values from YAXIS; 'Y' = the reverse
    GRAPHMDBNAME      VARCHAR(100),     -- Data file of the chart's table; same value as COMMSUBMODULES.MDBNAME
    GRAPHTABLENAME    VARCHAR(100),     -- Table of GRAPHORDERBY
    GRAPHORDERBY      VARCHAR(255),     -- Column, or FORMATDATETIME expression, that orders and labels the points
    PERIOD            VARCHAR(20),      -- Number of periods charted, as COMMSUBMODULES.PERIOD
    TIMESERIES        VARCHAR(10),      -- 'T' = one series per year, else 'F'
    XAXISVALUE        VARCHAR(255),     -- Title of the horizontal axis
    YAXISVALUE        VARCHAR(255),     -- Title of the vertical axis
    DISPDATEFORMAT    VARCHAR(50),      -- Format of the date labels
    FREQUENCYDATATYPE VARCHAR(10),      -- 'D' or 'Q' replaces the sub-module's type for the chart; may be empty
    PERIODDATATYPE    VARCHAR(10),      -- Shown period type of the chart; 'Y' = series named by years
    CONSTRAINT PK_GRAPHDISPFMT PRIMARY KEY (GRAPHID)
);

-- Stored key ratios of a sector for one period; KEYFINRATIOS_FMT_KIV.FIELDNAME names the ratio
-- columns.
CREATE TABLE INDKEYFINRATIOS_KIV (
    SECTORCODE INTEGER NOT NULL,    -- Sector code
    YRC        VARCHAR(6) NOT NULL, -- Period 'YYYYMM', or '9999' = latest figures
    NOR        INTEGER,             -- Number of companies
    RONW       DOUBLE PRECISION,    -- Return on net worth, per cent
    ROCE       DOUBLE PRECISION,    -- Return on capital employed, per cent
    DTE        DOUBLE PRECISION,    -- Debt to equity
    CURRATIO   DOUBLE PRECISION,    -- Current ratio
    OPM        DOUBLE PRECISION,    -- Operating profit margin, per cent
    NPM        DOUBLE PRECISION,    -- Net profit margin, per cent
    CONSTRAINT PK_INDKEYFINRATIOS_KIV PRIMARY KEY (SECTORCODE, YRC)
);

-- One section, chapter or product of the ITC-HS trade classification.
CREATE TABLE ITCNEW (
    CODE       VARCHAR(30) NOT NULL, -- Products: 8 digits; chapters: two digits + '000000'; sections: CODE = SECT
    SECT       VARCHAR(30),          -- Section code of the row, without digits (e.g. 'IV'), so that no chapter search finds it
    NEWNAME    VARCHAR(255),         -- Name; searched by first letter or digit, sort column; NULL rows are not listed
    DESC       VARCHAR(1000),        -- Description; searched with begins-with and contains
    SELCOUNT   INTEGER,              -- Number of sellers (rows of SELLERS)
    BUYCOUNT   INTEGER,              -- Number of buyers (rows of BUYERS)
    SEL50COUNT INTEGER,              -- Number of sellers whose SALESPER is at least 50
    CONSTRAINT PK_ITCNEW PRIMARY KEY (CODE)
);

-- One grid row of the sector key-ratio layout.
CREATE TABLE KEYFINRATIOS_FMT_KIV (
    ROWNO            INTEGER NOT NULL,     -- Row order
    TYPE             VARCHAR(20) NOT NULL, -- Display type of the sector's industries (INDMAS.DISP_TYPE), e.g. 'GEN'
    FIELDNAME        VARCHAR(100),         -- Ratio column of INDKEYFINRATIOS_KIV; empty = caption row
    DISPLAYNAME      VARCHAR(255),         -- Caption
    BOLD             VARCHAR(10),          -- 't' (any case) = bold
    DISPLAY_DETAILED CHAR(1),              -- 'T' = row shown
    CONSTRAINT PK_KEYFINRATIOS_FMT_KIV PRIMARY KEY (TYPE, ROWNO)
);

-- One category, division or code of the NIC activity classification; read by position, so the
-- column order counts.
CREATE TABLE NICNEW (
    CATEGORY VARCHAR(30) NOT NULL, -- Category code (letter)
    NICCODE  VARCHAR(30) NOT NULL, -- Categories: equal to CATEGORY, one character; divisions: two characters; longer codes below them
    NAME     VARCHAR(255),         -- Name
    DESC     VARCHAR(1000),        -- Description; searched with begins-with and contains
    NOOFCO   INTEGER,              -- Number of companies; rows with 0 are not listed
    CONSTRAINT PK_NICNEW PRIMARY KEY (CATEGORY, NICCODE)
);

-- One company whose main product carries a NIC code.
CREATE TABLE NICSELL (
    NIC_CODE VARCHAR(30) NOT NULL, -- NIC code
    CO_CODE  INTEGER NOT NULL,
    CO_NAME  VARCHAR(255),         -- Company name; sort column
    PRNAME   VARCHAR(255),         -- Product name
    YRC      INTEGER,              -- Period YYYYMM
    UNIT     VARCHAR(50),          -- Unit
    QTY      DOUBLE PRECISION,     -- Quantity
    "VALUE"  DOUBLE PRECISION,     -- Value, Rs crore; must be quoted in SQL
    SALESPER DOUBLE PRECISION,     -- Share of the company's sales, per cent
    CONSTRAINT PK_NICSELL PRIMARY KEY (NIC_CODE, CO_CODE)
);
CREATE INDEX IX_NICSELL_CO_CODE ON NICSELL (CO_CODE);

-- One control of a sector window's input panel.
CREATE TABLE PANELDETAIL (
    PANELID       INTEGER NOT NULL, -- Panel id
    COMPONENTNAME VARCHAR(100),     -- Control of the sector window (any case): cbOpt, cbPriceProd, cbSectName, cmbMonthFrom, cmbYearFrom
    COMPONENTTYPE VARCHAR(20),      -- 'COMBO', 'LABEL', 'BUTTON' or 'DATEPICKER'; must fit the control's class
    PURPOSE       VARCHAR(50),      -- Role or NULL: 'MONTHFROM','YEARFROM','MONTHTO','YEARTO','SELECTION','SELECTION1','SELECTION2'
    LEFTPOSITION  INTEGER,          -- Gap before the control in pixels; 1 = restart the row at 2
    PANELTEXT     VARCHAR(1000),    -- Caption of a label, or items of a combo separated by '|', e.g. 'Daily|Weekly|Monthly'
    QUERY         VARCHAR(2000),    -- SQL that fills a combo when PANELTEXT is empty: column 1 code
    MDBNAME       VARCHAR(100),     -- Must be non-empty for QUERY to run, e.g. 'KIV'
    ADDINLIST     CHAR(1),          -- 'F' = a first item '-- All --' with an empty code is added
    SELTEXT       VARCHAR(255),     -- Item to select; empty = use ITEMINDEX
    ITEMINDEX     INTEGER,          -- Index of the item to select, or NULL
    DISPLAYORDER  INTEGER NOT NULL, -- Order of the controls, left to right
    ACTIVE        CHAR(1),          -- 'T' = in use
    CONSTRAINT PK_PANELDETAIL PRIMARY KEY (PANELID, DISPLAYORDER)
);

-- One industry of a sector, in both codings.
CREATE TABLE SECTORINDLINKS (
    SECTORCODE INTEGER NOT NULL,     -- Sector code
    IND_CODE   VARCHAR(30) NOT NULL, -- Industry code, 335 coding; equals INDCDATA.NEW335
    INDCODE109 VARCHAR(30),          -- Industry code, 109 coding; equals IND_TYPE of the news tables
    INDNAME109 VARCHAR(255),         -- Name of the 109-coding industry
    CONSTRAINT PK_SECTORINDLINKS PRIMARY KEY (SECTORCODE, IND_CODE)
);

-- One sector of the commodities-and-sectors package.
CREATE TABLE SECTORMASTER (
    SECTORCODE INTEGER NOT NULL, -- Sector code
    SECTORNAME VARCHAR(255),     -- Sector name, unique; sort column
    CONSTRAINT PK_SECTORMASTER PRIMARY KEY (SECTORCODE)
);

-- Latest market capitalisation of a sector; exactly one row per sector.
CREATE TABLE SECTORMCAP (
    SECTORCODE INTEGER NOT NULL, -- Sector code
    CDATE      TIMESTAMP,        -- Date of the figures
    TMCAP      DOUBLE PRECISION, -- Total market capitalisation, Rs crore; sort column
    WVAR       DOUBLE PRECISION, -- Week-to-date variance, per cent
    MVAR       DOUBLE PRECISION, -- Month-to-date variance, per cent
    QVAR       DOUBLE PRECISION, -- Quarter-to-date variance, per cent
    YVAR       DOUBLE PRECISION, -- Year-to-date variance, per cent
    NOC        INTEGER,          -- Number of companies; 0 or NULL shows '-'
    CONSTRAINT PK_SECTORMCAP PRIMARY KEY (SECTORCODE)
);

-- One company that sells a product, with its figures (transfer pricing).
CREATE TABLE SELLERS (
    CO_CODE   INTEGER NOT NULL,
    CO_NAME   VARCHAR(255),         -- Company name; sort column
    PRCODEN   VARCHAR(30) NOT NULL, -- Product code; searched with begins-with
    PRNAME    VARCHAR(255),         -- Product name
    YRC       INTEGER,              -- Period YYYYMM
    UNIT      VARCHAR(50),          -- Unit
    QTY       DOUBLE PRECISION,     -- Quantity
    "VALUE"   DOUBLE PRECISION,     -- Value, Rs crore; must be quoted in SQL
    SALESPER  DOUBLE PRECISION,     -- Share of the company's sales, per cent; filter: at least 50
    UNITPRICE DOUBLE PRECISION,     -- Unit price, rupees
    GPMPER    DOUBLE PRECISION,     -- Gross profit margin, per cent
    NPMPERC   DOUBLE PRECISION,     -- Net profit margin on costs, per cent
    NPMPERS   DOUBLE PRECISION,     -- Net profit margin on sales, per cent
    RONW      DOUBLE PRECISION,     -- Return on net worth, per cent
    ROCE      DOUBLE PRECISION,     -- Return on capital employed, per cent
    CONSTRAINT PK_SELLERS PRIMARY KEY (CO_CODE, PRCODEN)
);

-- One unique commodity: a data series of a main commodity.
CREATE TABLE UNIQCOMMMAST (
    UNIQUECOMMCODE VARCHAR(30) NOT NULL, -- Unique commodity code
    COMMODITYNAME  VARCHAR(255),         -- Name of the unique commodity; sort column
    UNIT           VARCHAR(50),          -- Unit
    CURRNAME       VARCHAR(50),          -- Currency name
    PERIOD         VARCHAR(20),          -- Frequency of the price series, passed on as view frequency: 'D', 'W', 'M' or empty
    DATATYPECODE   VARCHAR(30),          -- Kind of data; 'PRC' domestic price (opens sub-module 31), any other opens 131
    CONSTRAINT PK_UNIQCOMMMAST PRIMARY KEY (UNIQUECOMMCODE)
);

-- One kind of commodity data: a column of the fact-sheet matrix.
CREATE TABLE UNIQUECODETYPEMASTER (
    DATATYPECODE    VARCHAR(30) NOT NULL, -- Kind code, e.g. 'PRC'
    DATATYPENAME    VARCHAR(100),         -- Name of the kind
    DISPLAYFIELD    VARCHAR(100),         -- Column key in capitals (compared exactly): 'PRICE','INTERNATIONAL PRICE','PRICE INDEX','PRODUCTION'
    DISPLAYNAME     VARCHAR(255),         -- Heading text
    DISPLAYORDER    INTEGER,              -- Column order
    FACTSHEETACTIVE CHAR(1),              -- 'T' = column shown
    CONSTRAINT PK_UNIQUECODETYPEMASTER PRIMARY KEY (DATATYPECODE)
);

-- Price-index type of a unique commodity.
CREATE TABLE WPIMASTER (
    UNIQUECOMMCODE VARCHAR(30) NOT NULL, -- Unique commodity code
    TYPE           VARCHAR(100),         -- Type of the index, shown
    CONSTRAINT PK_WPIMASTER PRIMARY KEY (UNIQUECOMMCODE)
);

-- Latest price index of a unique commodity with its variances.
CREATE TABLE WPIVAR (
    UNIQUECOMMCODE VARCHAR(30) NOT NULL, -- Unique commodity code
    CDDATE         TIMESTAMP,            -- Date of the latest index
    CDWPI          DOUBLE PRECISION,     -- Latest index value
    PWWPIVAR       DOUBLE PRECISION,     -- One-week variance, per cent
    PMWPIVAR       DOUBLE PRECISION,     -- One-month variance, per cent
    PQWPIVAR       DOUBLE PRECISION,     -- Three-month variance, per cent
    PHWPIVAR       DOUBLE PRECISION,     -- Six-month variance, per cent
    PYWPIVAR       DOUBLE PRECISION,     -- One-year variance, per cent
    CONSTRAINT PK_WPIVAR PRIMARY KEY (UNIQUECOMMCODE)
);

-- One sector of the company database.
CREATE TABLE SECTORMAS (
    IND_CODE VARCHAR(30) NOT NULL, -- Sector code
    LNAME    VARCHAR(255),         -- Sector name; searched with LIKE '%text%' in upper case
    CONSTRAINT PK_SECTORMAS PRIMARY KEY (IND_CODE)
);

-- One commodity of the company database.
CREATE TABLE COMMODITYMASTER (
    COMMODITYCODE VARCHAR(30) NOT NULL, -- Commodity code
    COMMODITYNAME VARCHAR(255),         -- Commodity name; searched with LIKE '%text%' in upper case
    TYPE          VARCHAR(100),         -- Only rows with 'Individual Commodity' (compared trimmed and upper-cased) are listed
    CONSTRAINT PK_COMMODITYMASTER PRIMARY KEY (COMMODITYCODE)
);

-- Same columns as SELLERS. Companies that buy a product.
CREATE TABLE BUYERS (
    CO_CODE INTEGER NOT NULL, CO_NAME VARCHAR(255), PRCODEN VARCHAR(30) NOT NULL,
    PRNAME VARCHAR(255), YRC INTEGER, UNIT VARCHAR(50), QTY DOUBLE PRECISION,
    "VALUE" DOUBLE PRECISION, SALESPER DOUBLE PRECISION, UNITPRICE DOUBLE PRECISION,
    GPMPER DOUBLE PRECISION, NPMPERC DOUBLE PRECISION, NPMPERS DOUBLE PRECISION,
    RONW DOUBLE PRECISION, ROCE DOUBLE PRECISION,
    CONSTRAINT PK_BUYERS PRIMARY KEY (CO_CODE, PRCODEN)
);
