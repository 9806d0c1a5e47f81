-- Screener: what it offers, what users save, and peer sets.

-- One class of predefined queries. Joined unqualified with PREDEFQUERIES: must have no column
-- QRYNAME, DESC, PROCNAME or OPDISPLAY.
CREATE TABLE PREDEFCLASS (
    CLASS   VARCHAR(255) NOT NULL, -- Class name, shown as caption
    ACTIVE  CHAR(1),               -- 'T' = offered
    "ORDER" INTEGER,               -- Sort order; must be quoted in SQL
    CONSTRAINT PK_PREDEFCLASS PRIMARY KEY (CLASS)
);

-- One member of a user's peer set (named list of companies or groups).
CREATE TABLE PEERSET (
    USERID  VARCHAR(60),
    PS_NAME VARCHAR(255), -- Peer-set name; compared as typed or upper-cased; also the group code of module PEERSET
    CO_CODE VARCHAR(50),  -- Company code as text, cast to FLOAT when joined with MASTER.CO_CODE
    CO_NAME VARCHAR(255), -- Name of the company or group; list order
    PS_TYPE VARCHAR(10)   -- 'COM' = companies, 'AGG' = set saved in Aggregate mode; never NULL
);
CREATE INDEX IX_PEERSET_USERID_PS_NAME ON PEERSET (USERID, PS_NAME);

-- One top-level node of the screener's table tree. Must NOT have the child table's other
-- columns, because SQL joins both.
CREATE TABLE SCREENERPARENTTREE (
    PARENT_ID     INTEGER NOT NULL, -- Key; joined with PARENT_ID of the child table; read as text
    NODENAME      VARCHAR(255),     -- Caption; the node captioned exactly "Formula" gets the formula kinds
    NODE_ORDER    INTEGER,          -- Position of the node; distinct and from 1
    ACTIVE        CHAR(1),          -- 'T' = shown
    FORMULAACTIVE CHAR(1),          -- 'T' = shown on the Formula page
    CONSTRAINT PK_SCREENERPARENTTREE PRIMARY KEY (PARENT_ID)
);

-- One table or folder of the screener's table tree.
CREATE TABLE SCREENERCHILDTREE (
    PARENT_ID       INTEGER NOT NULL, -- Top-level node
    NODE_ORDER      INTEGER NOT NULL, -- Order inside the top-level node
    CHILDNAME       VARCHAR(255),     -- Caption; the field path is built from the captions
    CHILD_INFO      VARCHAR(30),      -- 'HAS_CHILD' = folder, '-1' = leaf
    PARENT          VARCHAR(255),     -- Caption of the folder it belongs to; '-1' = directly under the top-level node
    BOP             VARCHAR(50),      -- Filter value for BOP of the field layout table (MAINTYPE of the subdivision table)
    TYPE            VARCHAR(50),      -- Filter value for TYPE of the field layout table; empty = no filter
    MDBNAME         VARCHAR(100),     -- Database (mdb) name used for fields that have none
    TABLENAME       VARCHAR(255),     -- Field layout table, optionally "," and subdivision table, e.g. SCREENERFLD_FMT,SCREENERSUBFLD_FMT
    DISPLAYTLBNAME  VARCHAR(255),     -- Second part of the alias key: FINANCE, QUARTERLY, HALF_YEARLY, FULL_YEAR or LATEST_EQUITY
    POPUPENABLEITEM VARCHAR(50),      -- Priority runs offered: 'T' = consolidated first, 'F' = stand-alone first, any other = none
    ACTIVE          CHAR(1),          -- 'T' = shown
    FORMULAACTIVE   CHAR(1),          -- 'T' = shown on the Formula page
    CONSTRAINT PK_SCREENERCHILDTREE PRIMARY KEY (PARENT_ID, NODE_ORDER)
);

-- Same columns as SCREENERPARENTTREE. Top-level nodes in Aggregate mode.
CREATE TABLE AGGSCREENERPARENTTREE (
    PARENT_ID INTEGER NOT NULL, NODENAME VARCHAR(255), NODE_ORDER INTEGER, ACTIVE CHAR(1),
    FORMULAACTIVE CHAR(1),
    CONSTRAINT PK_AGGSCREENERPARENTTREE PRIMARY KEY (PARENT_ID)
);

-- Same columns as SCREENERCHILDTREE. Tables and folders in Aggregate mode.
CREATE TABLE AGGSCREENERCHILDTREE (
    PARENT_ID INTEGER NOT NULL, NODE_ORDER INTEGER NOT NULL, CHILDNAME VARCHAR(255),
    CHILD_INFO VARCHAR(30), PARENT VARCHAR(255), BOP VARCHAR(50), TYPE VARCHAR(50),
    MDBNAME VARCHAR(100), TABLENAME VARCHAR(255), DISPLAYTLBNAME VARCHAR(255),
    POPUPENABLEITEM VARCHAR(50), ACTIVE CHAR(1), FORMULAACTIVE CHAR(1),
    CONSTRAINT PK_AGGSCREENERCHILDTREE PRIMARY KEY (PARENT_ID, NODE_ORDER)
);

-- Field layout table that SCREENERCHILDTREE.TABLENAME names: one field offered in the screener.
-- FINANCE_FMT lacks these columns and cannot take its place.
CREATE TABLE SCREENERFLD_FMT (
    TYPE          VARCHAR(50) NOT NULL, -- Equals TYPE of the tree node
    BOP           VARCHAR(50) NOT NULL, -- Equals BOP of the tree node
    SCREENER      CHAR(1),              -- 'T' = offered
    ROWNO         INTEGER NOT NULL,     -- Row order
    FIELDNAME     VARCHAR(2000),        -- Expression over FIELDFROM columns (+ - * /, "SUM{...}"); comma list for several tables
    DISPLAYNAME   VARCHAR(255),         -- Caption; a "+" means that subdivision rows follow and is not displayed
    FIELDFROM     VARCHAR(255),         -- Data table whose columns FIELDNAME names; comma list for several
    FIELDTYPE     VARCHAR(5),           -- 'C' text, 'D' date, 'M' long text, 'N' number; never null or empty
    COLORFIELD    VARCHAR(50),          -- Colour name; 'EXTRADETAIL_BG' is tested in the subdivision table
    DISPFIELDFROM VARCHAR(50),          -- First part of the alias key: AG, QT, HY, HF or EQ, as TABLEPREFIX.TABLE_PREFIX
    MDBNAME       VARCHAR(100),         -- Database (mdb) name; empty = that of the tree node
    CURROPT       VARCHAR(5),           -- 'S' currency only, 'B' currency and crore/million unit, 'N' not converted
    SORDER        VARCHAR(10),          -- Default sort 'Asc' or 'Desc'; null = none
    LNKTABLE      VARCHAR(255),         -- Lookup table joined on LNKFLD and CO_CODE; comma list; empty = none
    LNKFLD        VARCHAR(255),         -- Lookup column, parallel to LNKTABLE; must exist in the FIELDFROM table too
    DISPLNKFLD    VARCHAR(255),         -- Column of the lookup table that is displayed; must NOT exist in the FIELDFROM table
    CONSTRAINT PK_SCREENERFLD_FMT PRIMARY KEY (TYPE, BOP, ROWNO)
);

-- Subdivision layout table, named after the comma in SCREENERCHILDTREE.TABLENAME: one detail
-- field below a field; rows in the order of the main rows.
CREATE TABLE SCREENERSUBFLD_FMT (
    TYPE          VARCHAR(50) NOT NULL, -- Equals TYPE of the tree node
    MAINTYPE      VARCHAR(50) NOT NULL, -- Equals BOP of the tree node
    SCREENER      CHAR(1),              -- 'T' = offered
    MAINROW       INTEGER NOT NULL,     -- ROWNO of the main row; first sort key
    ROWNO         INTEGER NOT NULL,     -- Second sort key
    FIELDNAME     VARCHAR(2000),        -- FIELDNAME of the main row that it details
    SUBDIVISION   VARCHAR(2000),        -- Expression over FIELDFROM columns, used as the field name
    DISPLAYNAME   VARCHAR(255),         -- Caption
    FIELDFROM     VARCHAR(255),         -- Data table whose columns SUBDIVISION names; comma list for several
    FIELDTYPE     VARCHAR(5),           -- 'C' text, 'D' date, 'M' long text, 'N' number; never null or empty
    COLORFIELD    VARCHAR(50),          -- 'EXTRADETAIL_BG' gives the second font colour
    DISPFIELDFROM VARCHAR(50),          -- First part of the alias key, as in SCREENERFLD_FMT
    MDBNAME       VARCHAR(100),         -- Database (mdb) name; empty = that of the tree node
    CURROPT       VARCHAR(5),           -- 'S' currency only, 'B' currency and crore/million unit, 'N' not converted
    SORDER        VARCHAR(10),          -- Default sort 'Asc' or 'Desc'; null = none
    CONSTRAINT PK_SCREENERSUBFLD_FMT PRIMARY KEY (TYPE, MAINTYPE, MAINROW, ROWNO)
);

-- One screener data table with its alias prefix, table of latest periods and period kind; read
-- once into a cache.
CREATE TABLE TABLEPREFIX (
    TABLE_NAME   VARCHAR(100) NOT NULL, -- Data table name, e.g. AG
    TABLE_PREFIX VARCHAR(10),           -- Two-letter alias prefix: AG, QT, HY, HF or EQ, as in AG_FINANCE, QT_QUARTERLY, HY_HALF_YEARLY
    YRCTABLENAME VARCHAR(100),          -- Its table of latest periods: LATFIN, LATQT, LATHY1_2, LATHY3, LATBSE, LATNSE, LATSHP or LATBOARD
    INTTYPE      VARCHAR(20),           -- 'F' financial year (period column "YEAR"), 'H' half year, other values quarter (period column YRC)
    AGGYRC       VARCHAR(100),          -- Text paired with INTTYPE in a lookup list; one value per INTTYPE, e.g. YEAR for 'F', YRC otherwise
    CONSTRAINT PK_TABLEPREFIX PRIMARY KEY (TABLE_NAME)
);

-- One data table with the name of its latest-period column.
CREATE TABLE YRCTABLELIST (
    TABLENAME VARCHAR(100) NOT NULL, -- Data table name; compared upper-cased
    YRCLATEST VARCHAR(50),           -- Period column, "_" and a suffix: 'YRC_LATEST', '"YEAR"_LATEST'
    CONSTRAINT PK_YRCTABLELIST PRIMARY KEY (TABLENAME)
);

-- One saved screen or saved output of a user; create all columns, because the program adds
-- QRY_AGG when it finds exactly six.
CREATE TABLE SCREENERDETAILS (
    USERID      VARCHAR(60),        -- Login id of the owner
    QRY_NAME    VARCHAR(255),       -- Name; compared upper-cased and with LIKE typed text + '%'; cannot hold [ or ]
    FOLDERNAME  VARCHAR(255),       -- 'General' or the FOLDERID of the folder; compared upper-cased
    OUTPUT_FLAG CHAR(1),            -- 'T' = saved with its output, 'F' = plain screen
    QRY_AGG     VARCHAR(5),         -- 'T' = aggregate, 'F' = not; readers also take '-1' and 'TRUE' as aggregate
    TRANSOUTPUT CHAR(1),            -- 'T' = the saved output is transposed, else 'F'
    SHORTNAME   BLOB SUB_TYPE TEXT, -- Header texts of the output sheet joined by "|"; null for a plain screen
    ACTUALNAME  BLOB SUB_TYPE TEXT, -- Output field names ("1", "2", ...) joined by "|"; null for a plain screen
    QRY_DETAIL  BLOB SUB_TYPE TEXT, -- Screener document: XML text with inline DTD, ends '</Main>'
    DESCRIPTION VARCHAR(2000),      -- Description; null when empty; no blob, because it is read with DISTINCT and UNION
    IMPGRP      CHAR(1),            -- 'T' = marked important (drawn red)
    CONSTRAINT UQ_SCREENERDETAILS UNIQUE (USERID, FOLDERNAME, QRY_NAME)
);

-- Same columns as SCREENERDETAILS. Screens and outputs shared by all users; USERID = creator,
-- kept when another user overwrites the row.
CREATE TABLE COMMONSCREENERDETAILS (
    USERID VARCHAR(60), QRY_NAME VARCHAR(255), FOLDERNAME VARCHAR(255), OUTPUT_FLAG CHAR(1),
    QRY_AGG VARCHAR(5), TRANSOUTPUT CHAR(1), SHORTNAME BLOB SUB_TYPE TEXT,
    ACTUALNAME BLOB SUB_TYPE TEXT, QRY_DETAIL BLOB SUB_TYPE TEXT, DESCRIPTION VARCHAR(2000),
    IMPGRP CHAR(1), LASTMODIFIEDBY VARCHAR(60),
    CONSTRAINT UQ_COMMONSCREENERDETAILS UNIQUE (FOLDERNAME, QRY_NAME)
);

-- One screen supplied with the data; read-only; no USERID column.
CREATE TABLE QXSCREENERDETAILS (
    QRY_NAME    VARCHAR(255) NOT NULL, -- Name; compared upper-cased
    FOLDERNAME  VARCHAR(255) NOT NULL, -- 'General' or the FOLDERID of a QXFOLDERS row
    QRY_AGG     VARCHAR(5),            -- 'T' = aggregate, 'F' = not
    DESCRIPTION VARCHAR(2000),         -- Description shown in the apply dialog and the view-all window
    QRY_DETAIL  BLOB SUB_TYPE TEXT,    -- Screener document, same format as SCREENERDETAILS.QRY_DETAIL
    CONSTRAINT PK_QXSCREENERDETAILS PRIMARY KEY (FOLDERNAME, QRY_NAME)
);

-- One report template of a user, made from a screener output.
CREATE TABLE TEMPLATES (
    USERID     VARCHAR(60),        -- Login id of the owner
    TMPLNAME   VARCHAR(255),       -- Template name; compared upper-cased
    FOLDERNAME VARCHAR(255),       -- 'General' or the FOLDERID of the folder; compared upper-cased
    AGGTMPL    CHAR(1),            -- 'T' = made in Aggregate mode, else 'F'
    ROWCOL     CHAR(1),            -- 'C' = fields are columns, 'R' = fields are rows with one column per year
    ACTUALFLD  BLOB SUB_TYPE TEXT, -- Output field names of the sheet ("1", "2", ...), each followed by "|"
    SHORTFLD   BLOB SUB_TYPE TEXT, -- The same; some programs keep the names here alone, and some header texts in either
    QRYDETAIL  BLOB SUB_TYPE TEXT, -- Screener document with results, same format as SCREENERDETAILS.QRY_DETAIL
    IMPGRP     CHAR(1),            -- 'T' = marked important (drawn red)
    CONSTRAINT UQ_TEMPLATES UNIQUE (USERID, FOLDERNAME, TMPLNAME)
);

-- Same columns as TEMPLATES. Templates shared by all users; USERID = creator, kept on overwrite
-- and shown as author.
CREATE TABLE COMMONTEMPLATES (
    USERID VARCHAR(60), TMPLNAME VARCHAR(255), FOLDERNAME VARCHAR(255), AGGTMPL CHAR(1),
    ROWCOL CHAR(1), ACTUALFLD BLOB SUB_TYPE TEXT, SHORTFLD BLOB SUB_TYPE TEXT,
    QRYDETAIL BLOB SUB_TYPE TEXT, IMPGRP CHAR(1), LASTMODIFIEDBY VARCHAR(60),
    CONSTRAINT UQ_COMMONTEMPLATES UNIQUE (FOLDERNAME, TMPLNAME)
);

-- One screener formula of a user.
CREATE TABLE FORMDEF (
    USERID         VARCHAR(60),        -- Login id of the owner
    FORMNAME       VARCHAR(255),       -- Formula name; compared upper-cased; no operator or dot; ends "_Aggregate" in Aggregate mode
    FOLDERNAME     VARCHAR(255),       -- 'General' or the FOLDERID of the folder
    TABLENAMES     VARCHAR(2000),      -- Comma list of the terms' tables; doubled in CAGR formulas
    DBASENAMES     VARCHAR(2000),      -- Comma list of the terms' database (mdb) names
    FORMDEF        BLOB SUB_TYPE TEXT, -- SQL expression over table aliases, terms "[alias].[field]"; DPOWER(...) for CAGR
    DISPLAYFORMDEF BLOB SUB_TYPE TEXT, -- Display text: terms "[alias].[caption]", "[USER FORMULA].[name]", "SUM{...}"; CAGR as "CAGR<...>"
    FORMDESC       VARCHAR(2000),      -- Description; no blob, because it is read with DISTINCT and UNION
    DUMMYTBL       VARCHAR(2000),      -- Comma list of the terms' SQL aliases ("TAG", "K1"); trailing comma kept
    TBLYRC         VARCHAR(2000),      -- Comma list of the terms' period columns ("K1.YRC", ".YRC"); trailing comma kept
    DENOFLD        BLOB SUB_TYPE TEXT, -- Link selects, one entry per term ending in "|": empty, derived-table SQL, or 1-based position of an earlier entry
    CURROPT        VARCHAR(5),         -- 'B' = currency applicable, 'N' = not
    AGGRFORMULA    CHAR(1),            -- 'T' = aggregate formula, 'F' = not
    IMPGRP         CHAR(1),            -- 'T' = marked important (drawn red)
    CONSTRAINT UQ_FORMDEF UNIQUE (USERID, FOLDERNAME, FORMNAME, AGGRFORMULA)
);

-- Same columns as FORMDEF. Formulas shared by all users; USERID = creator, kept on overwrite.
CREATE TABLE COMMONFORMDEF (
    USERID VARCHAR(60), FORMNAME VARCHAR(255), FOLDERNAME VARCHAR(255), TABLENAMES VARCHAR(2000),
    DBASENAMES VARCHAR(2000), FORMDEF BLOB SUB_TYPE TEXT, DISPLAYFORMDEF BLOB SUB_TYPE TEXT,
    FORMDESC VARCHAR(2000), DUMMYTBL VARCHAR(2000), TBLYRC VARCHAR(2000),
    DENOFLD BLOB SUB_TYPE TEXT, CURROPT VARCHAR(5), AGGRFORMULA CHAR(1), IMPGRP CHAR(1),
    LASTMODIFIEDBY VARCHAR(60),
    CONSTRAINT UQ_COMMONFORMDEF UNIQUE (FOLDERNAME, FORMNAME, AGGRFORMULA)
);

-- One formula supplied with the data; read-only; no USERID column; columns otherwise as in
-- FORMDEF.
CREATE TABLE QXFORMDEF (
    FORMNAME       VARCHAR(255) NOT NULL, -- Formula name; compared upper-cased
    FOLDERNAME     VARCHAR(255) NOT NULL, -- 'General' or the FOLDERID of a QXFOLDERS row
    TABLENAMES     VARCHAR(2000),         -- Comma list of the terms' tables; doubled in CAGR formulas
    DBASENAMES     VARCHAR(2000),         -- Comma list of the terms' database (mdb) names
    FORMDEF        BLOB SUB_TYPE TEXT,    -- SQL expression over table aliases; DPOWER(...) for CAGR
    DISPLAYFORMDEF BLOB SUB_TYPE TEXT,    -- Display text, same format as FORMDEF.DISPLAYFORMDEF
    FORMDESC       VARCHAR(2000),         -- Description; no blob, because it is read with DISTINCT and UNION
    DUMMYTBL       VARCHAR(2000),         -- Comma list of the terms' SQL aliases; trailing comma kept
    TBLYRC         VARCHAR(2000),         -- Comma list of the terms' period columns; trailing comma kept
    DENOFLD        BLOB SUB_TYPE TEXT,    -- Link selects, same format as FORMDEF.DENOFLD
    CURROPT        VARCHAR(5),            -- 'B' = currency applicable, 'N' = not
    AGGRFORMULA    CHAR(1),               -- 'T' or 'F'; not filtered for supplied formulas
    CONSTRAINT PK_QXFORMDEF PRIMARY KEY (FOLDERNAME, FORMNAME)
);

-- One term of a user's formula, for opening it again. Two tables may have fields of one caption.
CREATE TABLE FORMULANODES (
    USERID   VARCHAR(60),        -- Login id of the owner
    FORMNAME VARCHAR(255),       -- Formula name
    NODENAME VARCHAR(255),       -- The term's field caption
    NODEINFO BLOB SUB_TYPE TEXT  -- 13 texts, each followed by "|": Path, MdbName, FieldFrom, FieldName, FieldType, LnkMdb, LnkTable
);
CREATE INDEX IX_FORMULANODES ON FORMULANODES (USERID, FORMNAME);

-- Same columns as FORMULANODES. Terms of the common formulas; USERID = whoever put them into the formula.
CREATE TABLE COMMONFORMULANODES (
    USERID VARCHAR(60), FORMNAME VARCHAR(255), NODENAME VARCHAR(255), NODEINFO BLOB SUB_TYPE TEXT
);
CREATE INDEX IX_COMMONFORMULANODES ON COMMONFORMULANODES (FORMNAME);

-- One term of a supplied formula; no USERID column.
CREATE TABLE QXFORMULANODES (
    FORMNAME VARCHAR(255) NOT NULL, -- Formula name
    NODENAME VARCHAR(255) NOT NULL, -- The term's field caption
    NODEINFO BLOB SUB_TYPE TEXT     -- 13 texts, each followed by "|", same format as FORMULANODES.NODEINFO
);
CREATE INDEX IX_QXFORMULANODES ON QXFORMULANODES (FORMNAME);

-- One folder of saved screens, formulas or templates.
CREATE TABLE SCREENERFOLDERS (
    USERID     VARCHAR(60),  -- Login id of the creator; ignored when Common folders are listed
    FOLDERID   VARCHAR(255), -- Key text, the folder's first name, never changed by renaming; stored in FOLDERNAME of the items
    FOLDERNAME VARCHAR(255), -- Name shown; changed by renaming; unique over all users and kinds when added; "GENERAL" is reserved
    NODEPARENT VARCHAR(255)  -- 'User Screener', 'Common Screener', 'User Formula', 'Common Formula', 'User Templates' or 'Common Templates'
);
CREATE INDEX IX_SCREENERFOLDERS ON SCREENERFOLDERS (USERID, NODEPARENT, FOLDERID);

-- One folder of the screens or formulas supplied with the data.
CREATE TABLE QXFOLDERS (
    FOLDERNAME   VARCHAR(255),          -- Name shown
    FOLDERID     VARCHAR(255) NOT NULL, -- Key, stored in FOLDERNAME of QXSCREENERDETAILS and QXFORMDEF
    PARENT       VARCHAR(255) NOT NULL, -- 'Screener' or 'Formula'; compared without regard to case
    DISPLAYORDER INTEGER,               -- Order in the list
    CONSTRAINT PK_QXFOLDERS PRIMARY KEY (PARENT, FOLDERID)
);

-- One company or group of a peer set shared by all users; no USERID column; duplicates are
-- allowed, so no unique key.
CREATE TABLE COMMONPEERSET (
    PS_NAME VARCHAR(255), -- Peer-set name; compared upper-cased
    CO_CODE VARCHAR(50),  -- Company code as text, cast to FLOAT in SQL
    CO_NAME VARCHAR(255), -- Company or group name; sort key
    PS_TYPE VARCHAR(10)   -- 'COM' = set of companies, 'AGG' = set saved in Aggregate mode
);
CREATE INDEX IX_COMMONPEERSET ON COMMONPEERSET (PS_TYPE, PS_NAME, CO_CODE);

-- Same columns as COMMONPEERSET. Peer sets supplied with the data; only PS_TYPE 'COM' is read.
CREATE TABLE QXPEERSET (
    PS_NAME VARCHAR(255), CO_CODE VARCHAR(50), CO_NAME VARCHAR(255), PS_TYPE VARCHAR(10)
);
CREATE INDEX IX_QXPEERSET ON QXPEERSET (PS_TYPE, PS_NAME, CO_CODE);

-- One predefined query.
CREATE TABLE PREDEFQUERIES (
    CLASS     VARCHAR(255) NOT NULL, -- Class name
    QRYNAME   VARCHAR(255) NOT NULL, -- Query name
    DESC      VARCHAR(2000),         -- Description
    PROCNAME  VARCHAR(100),          -- Table, view or procedure without inputs, run as "Select * From"
    OPDISPLAY VARCHAR(2000),         -- Comma list of condition columns: LATEST EQUITY, TTM EPS, LATEST BOOK VALUE, TTM P/E
    ACTIVE    CHAR(1),               -- 'T' = offered
    "ORDER"   INTEGER,               -- Position in the list; must be quoted in SQL
    CONSTRAINT PK_PREDEFQUERIES PRIMARY KEY (CLASS, QRYNAME)
);

-- Example object for PREDEFQUERIES.PROCNAME, one row per company; may be a view; all columns
-- with blanks are written in double quotes.
CREATE TABLE PDT_PRICE_VALUE (
    CO_CODE                 INTEGER NOT NULL,
    CO_NAME                 VARCHAR(255),     -- Company name
    "LATEST EQUITY"         DOUBLE PRECISION, -- Latest equity capital, crores; compared with >= or <= a number; must be quoted in SQL
    "TTM EPS"               DOUBLE PRECISION, -- EPS of the trailing twelve months, rupees; compared with >= or <= a number; must be quoted in SQL
    "LATEST BOOK VALUE"     DOUBLE PRECISION, -- Latest book value per share, rupees; compared with >= or <= a number; must be quoted in SQL
    "TTM P/E"               DOUBLE PRECISION, -- Price-earnings ratio of the trailing twelve months; compared with >= or <= a number
    "PRICE TO BOOK VALUE"   DOUBLE PRECISION, -- Price to book value; compared with >= or <= a number; must be quoted in SQL
    "LATEST DIVIDEND YIELD" DOUBLE PRECISION, -- Latest dividend yield, per cent; compared with >= or <= a number; must be quoted in SQL
    CONSTRAINT PK_PDT_PRICE_VALUE PRIMARY KEY (CO_CODE)
);
