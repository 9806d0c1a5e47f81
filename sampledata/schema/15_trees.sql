-- Navigation trees, modules and what a user saves of them.

-- One kind of corporate action, or one fact-sheet screen.
CREATE TABLE BULLETINCHILDTREE (
    PARENT_ID        INTEGER NOT NULL,      -- 1 = corporate action, other = fact sheet
    NODE_ORDER       INTEGER,               -- Order; the first corporate action is left out of the tool-bar list
    CHILDNAME        VARCHAR(255) NOT NULL, -- Corporate actions: a MARKNAME, 'LIST ALL' or 'CORPORATE ACTION AT A GLANCE'
    DISPLAYCHILDTEXT VARCHAR(255),          -- Caption, equal to CHILDNAME: nodes are searched, and corporate actions enabled, by it
    CHILD_INFO       VARCHAR(20),           -- 'HAS_CHILD' = folder, '-1' = leaf
    PARENT           VARCHAR(255) NOT NULL, -- CHILDNAME of the folder it belongs to; '-1' = directly in the branch
    ACTIVE           CHAR(1),               -- 'T' = shown
    RIGHTCLICKID     INTEGER,               -- Grid-menu profile of the screen
    CONSTRAINT PK_BULLETINCHILDTREE PRIMARY KEY (PARENT_ID, PARENT, CHILDNAME)
);

-- The top branches 'CORPORATE ACTION' and 'FACT SHEET'.
CREATE TABLE BULLETINPARENTTREE (
    PARENT_ID       INTEGER NOT NULL, -- 1 = corporate actions, any other = fact sheet
    NODE_ORDER      INTEGER,          -- 0, 1 without gaps among active rows; child rows use it as a position
    NODENAME        VARCHAR(100),     -- 'CORPORATE ACTION' or 'FACT SHEET', upper-case (compared exactly)
    DISPLAYNODETEXT VARCHAR(255),     -- Caption; 'FACT SHEET' marks the fact-sheet branch
    ACTIVE          CHAR(1),          -- 'T' = shown
    CONSTRAINT PK_BULLETINPARENTTREE PRIMARY KEY (PARENT_ID)
);

-- Same columns as COMPANYCHILDTREE. Module COMMON; may stay empty.
CREATE TABLE COMMONCHILDTREE (
    PARENT_ID INTEGER NOT NULL, NODE_ORDER INTEGER, CHILDNAME VARCHAR(255) NOT NULL,
    DISPLAYCHILDTEXT VARCHAR(255), CHILD_INFO VARCHAR(20), PARENT VARCHAR(255) NOT NULL,
    ACTIVE CHAR(1), EXCEL CHAR(1), PRINT CHAR(1), STATS CHAR(1), LINK VARCHAR(500),
    RIGHTCLICKID INTEGER,
    CONSTRAINT PK_COMMONCHILDTREE PRIMARY KEY (PARENT_ID, PARENT, CHILDNAME)
);

-- Same columns as COMPANYPARENTTREE. Module COMMON, whose group 'CUSTOMISED SCREENS' holds the
-- stored-query screens (CUSTQRYTABLE).
CREATE TABLE COMMONPARENTTREE (
    PARENT_ID INTEGER NOT NULL, NODE_ORDER INTEGER, NODENAME VARCHAR(100),
    DISPLAYNODETEXT VARCHAR(255), ACTIVE CHAR(1),
    CONSTRAINT PK_COMMONPARENTTREE PRIMARY KEY (PARENT_ID)
);

-- One screen, or folder of screens, of module COMPANY.
CREATE TABLE COMPANYCHILDTREE (
    PARENT_ID        INTEGER NOT NULL,      -- Group
    NODE_ORDER       INTEGER,               -- Order within the group; a folder comes before its screens
    CHILDNAME        VARCHAR(255) NOT NULL, -- 'BALANCE SHEET','FINANCIAL OVERVIEW','SNAPSHOT','WEBSITE','ANNUAL REPORT','FACT SHEET'
    DISPLAYCHILDTEXT VARCHAR(255),          -- Caption; searched ones are 'Financial Overview','Snapshot','Website','Fact Sheet'
    CHILD_INFO       VARCHAR(20),           -- 'HAS_CHILD' = folder, '-1' = screen
    PARENT           VARCHAR(255) NOT NULL, -- CHILDNAME of the folder it belongs to; '-1' = directly in the group
    ACTIVE           CHAR(1),               -- 'T' = shown
    EXCEL            CHAR(1),               -- 'T' = offered for saving to Excel
    PRINT            CHAR(1),               -- 'T' = offered for printing
    STATS            CHAR(1),               -- 'T' = the screen offers statistics
    LINK             VARCHAR(500),          -- Row 'ANNUAL REPORT': base web address of the annual-report pages
    RIGHTCLICKID     INTEGER,               -- Grid-menu profile of the screen
    CONSTRAINT PK_COMPANYCHILDTREE PRIMARY KEY (PARENT_ID, PARENT, CHILDNAME)
);

-- The module node (first row) and the screen groups of module COMPANY. Must have no column
-- EXCEL, PRINT or CHILDNAME (read unqualified).
CREATE TABLE COMPANYPARENTTREE (
    PARENT_ID       INTEGER NOT NULL, -- Id joined by the child rows
    NODE_ORDER      INTEGER,          -- Order and position by which child rows find the group: module node 0, groups 1, 2, 3 and on
    NODENAME        VARCHAR(100),
    DISPLAYNODETEXT VARCHAR(255),     -- Caption. The module node's must be the upper-case module name (compared exactly)
    ACTIVE          CHAR(1),          -- 'T' = shown
    CONSTRAINT PK_COMPANYPARENTTREE PRIMARY KEY (PARENT_ID)
);

-- One entry of the corporate-events tree. Must have no column NODENAME or DISPLAYNODETEXT (read
-- unqualified).
CREATE TABLE CORPORATECHILDTREE (
    PARENT_ID   INTEGER NOT NULL,      -- Group
    NODE_ORDER  INTEGER,               -- Order
    CHILDNAME   VARCHAR(255) NOT NULL, -- 'CHECKANNOUNCEMENT' = the announcements entry, which receives the companies with events
    DISPLAYNAME VARCHAR(255),          -- Caption
    LINK        VARCHAR(1000),         -- Announcements entry: web address, to which '?SC_Code=' is appended
    ACTIVE      CHAR(1),               -- 'T' = shown
    CONSTRAINT PK_CORPORATECHILDTREE PRIMARY KEY (PARENT_ID, CHILDNAME)
);

-- One group of the corporate-events tree. Must have no column CHILDNAME or DISPLAYNAME (read
-- unqualified).
CREATE TABLE CORPORATEPARENTTREE (
    PARENT_ID       INTEGER NOT NULL, -- Id joined by the child rows
    NODE_ORDER      INTEGER,          -- Order
    NODENAME        VARCHAR(100),     -- Group name; must differ from the neighbours', since a change starts a new top node
    DISPLAYNODETEXT VARCHAR(255),     -- Caption
    ACTIVE          CHAR(1),          -- 'T' = shown
    CONSTRAINT PK_CORPORATEPARENTTREE PRIMARY KEY (PARENT_ID)
);

-- One extra node of the save-and-print tree; the first four columns are used by position.
CREATE TABLE CUSTOMSAVETREE (
    MODULE      VARCHAR(100), -- Must be column 1. Module
    PARENT      VARCHAR(255), -- Must be column 2. PARENT value of the screen that the node follows
    NODENAME    VARCHAR(255), -- Must be column 3. '@' followed by that screen's caption
    DISPLAYTEXT VARCHAR(255), -- Must be column 4. Caption
    ACTIVE      CHAR(1)       -- 'T' = used
);

-- One customised screen, listed in its module's group 'CUSTOMISED SCREENS'.
CREATE TABLE CUSTOMSCREENSTREE (
    SCREENERID   VARCHAR(100) NOT NULL, -- Id of the screen, also of a CUSTQRYTABLE row (module COMMON); becomes the node name, so upper-case
    CHILDNAME    VARCHAR(255),
    DISPLAYNAME  VARCHAR(255),          -- Caption
    FORMODULE    VARCHAR(50),           -- Module: 'COMPANY','INDUSTRY','HOUSE','PEERSET','COMMON'
    ORDERID      INTEGER,               -- Order within the module
    ACTIVE       CHAR(1),               -- 'T' = shown
    RIGHTCLICKID INTEGER,               -- Grid-menu profile of the screen
    CONSTRAINT PK_CUSTOMSCREENSTREE PRIMARY KEY (SCREENERID)
);

-- One node of a saved tree; inserted without a column list, so the order of the six columns is
-- fixed.
CREATE TABLE CUSTOMTREEDETAILS (
    TREEID     INTEGER,       -- The tree
    NODENAME   VARCHAR(255),  -- Caption; the section roots are 'Company','INDUSTRY','HOUSE'
    NODE_ORDER INTEGER,       -- Running number from 0 over all sections
    HAS_CHILD  CHAR(1),       -- 'T' = has children, else 'F'
    PARENT     VARCHAR(255),  -- Parent's caption; 'Quorindale Neo' for section roots
    ORIGINFO   VARCHAR(1000), -- Node data 'MODULE|PARENT|NODE'; text without '|' = a group
    CONSTRAINT UQ_CUSTOMTREEDETAILS UNIQUE (TREEID, NODE_ORDER)
);

-- One navigation tree saved by a user; USERID and TREENAME together are unique.
CREATE TABLE CUSTOMTREEMAS (
    TREEID    INTEGER GENERATED BY DEFAULT AS IDENTITY, -- Given by the database; read back by name and user
    TREENAME  VARCHAR(255),                             -- Name; 'System' is reserved and never stored
    USERID    VARCHAR(60),                              -- Owner
    "DEFAULT" CHAR(1),                                  -- 'T' = the user's default tree, else 'F'; must be quoted in SQL
    CONSTRAINT PK_CUSTOMTREEMAS PRIMARY KEY (TREEID)
);

-- One group kind appended to the module combo, outside package 8.
CREATE TABLE FACTSHEET (
    FSNAME  VARCHAR(100) NOT NULL, -- Must be column 1
    DFSNAME VARCHAR(100),          -- Sort column
    ACTIVE  CHAR(1),               -- 'T' = listed
    CONSTRAINT PK_FACTSHEET PRIMARY KEY (FSNAME)
);

-- Same columns as COMPANYCHILDTREE. Module HOUSE.
CREATE TABLE HOUSECHILDTREE (
    PARENT_ID INTEGER NOT NULL, NODE_ORDER INTEGER, CHILDNAME VARCHAR(255) NOT NULL,
    DISPLAYCHILDTEXT VARCHAR(255), CHILD_INFO VARCHAR(20), PARENT VARCHAR(255) NOT NULL,
    ACTIVE CHAR(1), EXCEL CHAR(1), PRINT CHAR(1), STATS CHAR(1), LINK VARCHAR(500),
    RIGHTCLICKID INTEGER,
    CONSTRAINT PK_HOUSECHILDTREE PRIMARY KEY (PARENT_ID, PARENT, CHILDNAME)
);

-- Same columns as COMPANYPARENTTREE. Module HOUSE.
CREATE TABLE HOUSEPARENTTREE (
    PARENT_ID INTEGER NOT NULL, NODE_ORDER INTEGER, NODENAME VARCHAR(100),
    DISPLAYNODETEXT VARCHAR(255), ACTIVE CHAR(1),
    CONSTRAINT PK_HOUSEPARENTTREE PRIMARY KEY (PARENT_ID)
);

-- Same columns as COMPANYCHILDTREE. Module INDUSTRY.
CREATE TABLE INDUSTRYCHILDTREE (
    PARENT_ID INTEGER NOT NULL, NODE_ORDER INTEGER, CHILDNAME VARCHAR(255) NOT NULL,
    DISPLAYCHILDTEXT VARCHAR(255), CHILD_INFO VARCHAR(20), PARENT VARCHAR(255) NOT NULL,
    ACTIVE CHAR(1), EXCEL CHAR(1), PRINT CHAR(1), STATS CHAR(1), LINK VARCHAR(500),
    RIGHTCLICKID INTEGER,
    CONSTRAINT PK_INDUSTRYCHILDTREE PRIMARY KEY (PARENT_ID, PARENT, CHILDNAME)
);

-- Same columns as COMPANYPARENTTREE. Module INDUSTRY.
CREATE TABLE INDUSTRYPARENTTREE (
    PARENT_ID INTEGER NOT NULL, NODE_ORDER INTEGER, NODENAME VARCHAR(100),
    DISPLAYNODETEXT VARCHAR(255), ACTIVE CHAR(1),
    CONSTRAINT PK_INDUSTRYPARENTTREE PRIMARY KEY (PARENT_ID)
);

-- One kind of company group or other selector module, with the table that lists its items. No
-- commas in the nine columns from FLDNAME to SHORTNAME.
CREATE TABLE MODULES (
    MODULEID      INTEGER NOT NULL, -- Id, named by MODULEMAS.DEFAULTMODULE
    MODULE        VARCHAR(100),     -- 'Company','Company-Listed','Industry','House','Peerset','QX Peerset','Common Peerset','Active Set'
    PACKAGEID     INTEGER,          -- Package: 1 company database, 4 markets, 7 transfer pricer, 8 commodities and sectors
    ACTIVE        CHAR(1),          -- 'T' = listed in the module combo; 'F' for kinds that FACTSHEET lists
    ACTIVEPACKAGE VARCHAR(100),     -- Package ids joined by ','; tested with (',' || ACTIVEPACKAGE || ',') CONTAINING ',4,'; never NULL
    SCREENER      CHAR(1),          -- 'T' = offered as domain of the screener and of the save-and-print window, else 'F'
    FLDNAME       VARCHAR(100),     -- Column of TBLNAME with the item's name, e.g. 'HSE_NAME'; unqualified in joins, so not in LINKTBL
    FLDCODE       VARCHAR(100),     -- Column of TBLNAME with the item's code, e.g. 'HOUSE'
    TBLNAME       VARCHAR(100),     -- Table that lists the items, e.g. 'HOUSE'
    DBNAME        VARCHAR(100),     -- Database name; only passed on
    LINKFLD       VARCHAR(100),     -- Column of TBLNAME joined with LINKTBL.LINKWITH; empty = no link
    LINKTBL       VARCHAR(100),     -- Joined table, e.g. 'NEWCOMPDATA' for 'Company-Listed'; empty = no link
    LINKMDB       VARCHAR(100),     -- Must be filled for the link to count, e.g. 'KIV'
    LINKWITH      VARCHAR(100),     -- Column of LINKTBL that is joined
    SHORTNAME     VARCHAR(10),      -- Three-letter prefix of domain codes, upper-case: 'PEE','CPE' (common),'QXP' peer sets
    QUERY         VARCHAR(2000),    -- SELECT of the item's company codes, in which +FIELDNAME+ becomes the item's code
    CONSTRAINT PK_MODULES PRIMARY KEY (MODULEID)
);

-- Same columns as COMPANYCHILDTREE. Module PEERSET.
CREATE TABLE PEERSETCHILDTREE (
    PARENT_ID INTEGER NOT NULL, NODE_ORDER INTEGER, CHILDNAME VARCHAR(255) NOT NULL,
    DISPLAYCHILDTEXT VARCHAR(255), CHILD_INFO VARCHAR(20), PARENT VARCHAR(255) NOT NULL,
    ACTIVE CHAR(1), EXCEL CHAR(1), PRINT CHAR(1), STATS CHAR(1), LINK VARCHAR(500),
    RIGHTCLICKID INTEGER,
    CONSTRAINT PK_PEERSETCHILDTREE PRIMARY KEY (PARENT_ID, PARENT, CHILDNAME)
);

-- Same columns as COMPANYPARENTTREE. Module PEERSET; its group 'SET NAMES' receives the user's
-- peer sets.
CREATE TABLE PEERSETPARENTTREE (
    PARENT_ID INTEGER NOT NULL, NODE_ORDER INTEGER, NODENAME VARCHAR(100),
    DISPLAYNODETEXT VARCHAR(255), ACTIVE CHAR(1),
    CONSTRAINT PK_PEERSETPARENTTREE PRIMARY KEY (PARENT_ID)
);

-- One kind in the screener tree; its ten columns are read by position, followed by the section's
-- NODENAME as MODULENAME. Insert the rows in the order of NODE_ORDER.
CREATE TABLE SCREENERCTREELIST (
    CHILDNAME        VARCHAR(150) NOT NULL, -- Must be column 1. 'SCREENER','FORMULAE','TEMPLATES','USER NEWS SCREENER'
    DISPLAYCHILDTEXT VARCHAR(255),          -- Must be column 2
    PARENT_ID        INTEGER,               -- Must be column 3. Section; first sort key
    NODE_ORDER       INTEGER,               -- Must be column 4. Headings first; formulas Common, QX, User
    ACTIVE           CHAR(1),               -- Must be column 5. 'T' = shown
    PARENT           VARCHAR(150),          -- Must be column 6. 'SCREENER','FORMULAE' or 'TEMPLATES' = kind it hangs under
    CHILD_INFO       VARCHAR(20),           -- Must be column 7; not read
    TABLENAME        VARCHAR(100),          -- Must be column 8
    GENERALFOLDER    VARCHAR(50),           -- Must be column 9. Not empty = the kind has a folder 'General'
    COLUMNLIST       VARCHAR(255),          -- Must be column 10. Name column of the item table: 'QRY_NAME','FORMNAME' or 'TMPLNAME'
    CONSTRAINT PK_SCREENERCTREELIST PRIMARY KEY (CHILDNAME)
);

-- Sections of the screener tree.
CREATE TABLE SCREENERPTREELIST (
    PARENT_ID       INTEGER NOT NULL, -- Section id; the section 'DATASCREENER' needs 1
    NODE_ORDER      INTEGER,          -- Order; the first row is the root, the second must be 'DATASCREENER'
    NODENAME        VARCHAR(100),     -- The root, e.g. 'SCREENERTREE' (no kind's name), then 'DATASCREENER'
    DISPLAYNODETEXT VARCHAR(255),     -- Caption
    ACTIVE          CHAR(1),          -- 'T' = shown
    CONSTRAINT PK_SCREENERPTREELIST PRIMARY KEY (PARENT_ID)
);

-- One entry of the commodities, sectors and stocks tree. Must have no column NODENAME (read
-- unqualified).
CREATE TABLE SECTORCHILDTREE (
    PARENT_ID        INTEGER NOT NULL,      -- Top node
    NODE_ORDER       INTEGER,               -- Order; a folder comes before its entries
    CHILDNAME        VARCHAR(255) NOT NULL, -- Folders 'COMMODITY SHEET','SECTOR SHEET','REPORTSC','REPORTSS'
    DISPLAYCHILDTEXT VARCHAR(255),          -- Caption; 'Reports' for both report folders, 'ALL REP' for the placeholder
    CHILD_INFO       VARCHAR(20),           -- 'HAS_CHILD' = receives entries, '-1' = does not
    PARENT           VARCHAR(255) NOT NULL, -- CHILDNAME of the entry it belongs to; '-1' = directly under the top node
    ACTIVE           CHAR(1),               -- 'T' = shown
    COMBOACTIVE      CHAR(1),               -- 'T' = also listed below 'Commodity' in the module combo
    CONSTRAINT PK_SECTORCHILDTREE PRIMARY KEY (PARENT_ID, PARENT, CHILDNAME)
);

-- One top node of the commodities, sectors and stocks tree. Must have no column CHILDNAME,
-- DISPLAYCHILDTEXT, CHILD_INFO or PARENT (read unqualified).
CREATE TABLE SECTORPARENTTREE (
    PARENT_ID       INTEGER NOT NULL, -- Id joined by the child rows
    NODE_ORDER      INTEGER,          -- 0, 1, 2 without gaps among active rows; child rows use it as a position
    NODENAME        VARCHAR(100),     -- Node name, e.g. 'COMMODITY','SECTOR','ALL REPORTS'
    DISPLAYNODETEXT VARCHAR(255),     -- Caption = MODULE of its entries: 'Commodity','Sector'
    ACTIVE          CHAR(1),          -- 'T' = shown
    CONSTRAINT PK_SECTORPARENTTREE PRIMARY KEY (PARENT_ID)
);

-- Same columns as SECTORCHILDTREE. Transfer-pricer entries. CHILDNAME
-- 'COST','SALES','PROFIT','INCOMESTATEMENT', any other = balance sheet; DISPLAYCHILDTEXT
-- 'COST','SALES','PROFIT','PROFIT AND LOSS','BALANCE SHEET','BPO','GENERIC DRUGS'; COMBOACTIVE
-- is not used.
CREATE TABLE TPCHILDTREE (
    PARENT_ID INTEGER NOT NULL, NODE_ORDER INTEGER, CHILDNAME VARCHAR(255) NOT NULL,
    DISPLAYCHILDTEXT VARCHAR(255), CHILD_INFO VARCHAR(20), PARENT VARCHAR(255) NOT NULL,
    ACTIVE CHAR(1), COMBOACTIVE CHAR(1),
    CONSTRAINT PK_TPCHILDTREE PRIMARY KEY (PARENT_ID, PARENT, CHILDNAME)
);

-- Same columns as SECTORPARENTTREE. Top nodes of the transfer-pricer tree.
CREATE TABLE TPPARENTTREE (
    PARENT_ID INTEGER NOT NULL, NODE_ORDER INTEGER, NODENAME VARCHAR(100),
    DISPLAYNODETEXT VARCHAR(255), ACTIVE CHAR(1),
    CONSTRAINT PK_TPPARENTTREE PRIMARY KEY (PARENT_ID)
);

-- One module of the system tree, read in the order of insertion.
CREATE TABLE TREEMODULES (
    TREEMODNAME VARCHAR(50) NOT NULL, -- 'COMPANY','INDUSTRY','HOUSE','PEERSET','COMMON': prefix of the module's two tables, + 'PARENTTREE' and + 'CHILDTREE'
    ACTIVE      CHAR(1),              -- 'T' = shown
    TREEQRY     VARCHAR(2000),        -- SELECT over both tables, six columns in this order: parent's NODENAME and NODE_ORDER, CHILDNAME
    CONSTRAINT PK_TREEMODULES PRIMARY KEY (TREEMODNAME)
);

-- One category below a group. Must have no column NODENAME (read unqualified).
CREATE TABLE ZELVARCHILDTREE (
    PARENT_ID    INTEGER NOT NULL,      -- Group
    NODE_ORDER   INTEGER,               -- Order
    CHILDNAME    VARCHAR(255) NOT NULL, -- Caption and node name; 'QXBW' opens nothing, 'LIST OF COMPANIES' the research list
    CHILD_INFO   VARCHAR(20),           -- 'Has_child' (compared exactly) = receives entries; any other = entry
    PARENT       VARCHAR(255) NOT NULL, -- '-1', or the caption of the entry it belongs to (compared exactly)
    DBFILENAME   VARCHAR(100),          -- Name of the table with the category's offline news, e.g. 'ZELVARNEWS'; may be empty
    LINK         VARCHAR(1000),         -- Web address, used in the case stored
    ZELVARACTIVE CHAR(1),               -- 'T' = shown
    CONSTRAINT PK_ZELVARCHILDTREE PRIMARY KEY (PARENT_ID, PARENT, CHILDNAME)
);

-- One category group of the live-news tree. Must have no column CHILDNAME (read unqualified).
CREATE TABLE ZELVARPARENTTREE (
    PARENT_ID       INTEGER NOT NULL, -- Id joined by the child rows
    NODE_ORDER      INTEGER,          -- 0, 1, 2 without gaps among active rows; child rows use it as a position
    NODENAME        VARCHAR(100),     -- Node name, e.g. 'ZELVAR'; 'LIST OF COMPANIES' opens the research list
    DISPLAYNODETEXT VARCHAR(255),     -- Caption
    DBFILENAME      VARCHAR(100),     -- Name of the table with the category's offline news, e.g. 'ZELVARNEWS'; may be empty
    LINK            VARCHAR(1000),    -- Web address, used in the case stored
    ZELVARACTIVE    CHAR(1),          -- 'T' = shown
    CONSTRAINT PK_ZELVARPARENTTREE PRIMARY KEY (PARENT_ID)
);

-- Maps the texts of the panel's two selection combos to a sub-module.
CREATE TABLE SELCOMBOMODULE (
    SELECTIONTEXT VARCHAR(255) NOT NULL, -- Text of the SELECTION combo: 'DAILY', 'WEEKLY', 'MONTHLY'
    MODULE        VARCHAR(100) NOT NULL, -- The window's HChild; 'PRICE' for 'COMMODITY PRICE'
    SELECTIONTYPE VARCHAR(255) NOT NULL, -- Text of the SELECTION1 combo: 'TIME SERIES', 'YEARLY'; without that combo the SELECTION text again
    COMBO         VARCHAR(100),          -- Sub-module used when the frequency combo changes
    SUBMODULE     VARCHAR(100),          -- Sub-module used by the panel's Go
    CONSTRAINT PK_SELCOMBOMODULE PRIMARY KEY (SELECTIONTEXT, MODULE, SELECTIONTYPE)
);
