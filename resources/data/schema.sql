-- The local database. The build makes base.sqlite from it; Sql::createTable() looks for one table's line.
-- A DATETIME is seconds since 1970.

-- The cart of a customer who is not logged in.
CREATE TABLE IF NOT EXISTS shopcart (id INTEGER PRIMARY KEY AUTOINCREMENT,cartId VARCHAR,qty INTEGER,params VARCHAR,addTime DATETIME,updateTime DATETIME,state INTEGER);

-- Interest by category; a negative id is a smart category.
CREATE TABLE IF NOT EXISTS cateranks (id INTEGER PRIMARY KEY AUTOINCREMENT,cateId INTEGER,viewNum INTEGER,stayNum INTEGER,buyNum INTEGER,saveNum INTEGER,shareNum INTEGER,listNum INTEGER,rankNum INTEGER,updateTime DATETIME);

-- Products that were viewed.
CREATE TABLE IF NOT EXISTS history (id INTEGER PRIMARY KEY AUTOINCREMENT,prodId VARCHAR,cateId VARCHAR,json VARCHAR,addTime DATETIME,updateTime DATETIME,state INTEGER,sold INTEGER,reviews INTEGER,score FLOAT,rank INTEGER);

-- Products that were recommended.
CREATE TABLE IF NOT EXISTS recommends (id INTEGER PRIMARY KEY AUTOINCREMENT,prodId VARCHAR,cateId VARCHAR,json VARCHAR,addTime DATETIME,updateTime DATETIME,state INTEGER,sold INTEGER,reviews INTEGER,score FLOAT);

-- Forum media that were liked on this device.
CREATE TABLE IF NOT EXISTS diggs (id INTEGER PRIMARY KEY AUTOINCREMENT,mediaId VARCHAR);

-- Nothing writes to these three.
CREATE TABLE IF NOT EXISTS products (id INTEGER PRIMARY KEY AUTOINCREMENT,prodId VARCHAR,cateId VARCHAR,json VARCHAR,addTime DATETIME,updateTime DATETIME,state INTEGER,sold INTEGER,reviews INTEGER,score FLOAT,rank INTEGER);
CREATE TABLE IF NOT EXISTS tracks (id INTEGER PRIMARY KEY AUTOINCREMENT,prodId INTEGER,shows INTEGER,clicks INTEGER,saves INTEGER,state INTEGER);
CREATE TABLE IF NOT EXISTS discuss (id INTEGER PRIMARY KEY AUTOINCREMENT,prodId VARCHAR,textCount INTEGER,imageCount INTEGER,videoCount INTEGER,addTime DATETIME,updateTime DATETIME);

-- How the customer last looked at a category's products.
CREATE TABLE IF NOT EXISTS catestyle (id INTEGER PRIMARY KEY AUTOINCREMENT,cateId INTEGER,sortType INTEGER,listType INTEGER,warehouse INTEGER,filterJson VARCHAR,priceRange VARCHAR,addTime DATETIME,updateTime DATETIME);
